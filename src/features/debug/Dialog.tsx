import { useEffect, useRef, type ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { FadeIn } from "react-native-reanimated";
import { onBackPress } from "@/device/backPress";
import { KeyboardAvoidingView } from "@/device/keyboard";
import { AnimatedView } from "@/ui/AnimatedView";
import { Action, Title } from "./widgets";

interface DialogProps {
  title: string;
  children: ReactNode;
  onClose: () => void;
  closeLabel?: string;
  closeDisabled?: boolean;
  confirm?:
    { label: string; onPress: () => void; loading?: boolean; disabled?: boolean } | undefined;
}

/**
 * A box over the dimmed screen. It is no native modal, which would cover toasts and, on iOS, take an
 * alert with it when it closes. Put the component that holds the fields' state into a `Portal`: a
 * portal passes new props on a render late, which makes a text field lose keystrokes.
 */
export function Dialog({
  title,
  children,
  onClose,
  closeLabel = "Cancel",
  closeDisabled,
  confirm,
}: DialogProps) {
  const close = useRef(onClose);
  useEffect(() => void (close.current = onClose));
  useEffect(() => onBackPress(() => close.current()), []);

  return (
    <AnimatedView entering={FadeIn} style={StyleSheet.absoluteFill} className="bg-black/50">
      <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
        <View className="flex-1 justify-center px-4 py-12">
          <View
            role="dialog"
            aria-modal
            aria-label={title}
            className="shrink gap-4 rounded-3xl bg-white p-4"
          >
            <Title>{title}</Title>
            <ScrollView keyboardShouldPersistTaps="handled" style={{ flexGrow: 0 }}>
              <View className="gap-3">{children}</View>
            </ScrollView>
            <View className="flex-row gap-3">
              <Action
                label={closeLabel}
                variant="outline"
                className="flex-1"
                disabled={closeDisabled}
                onPress={onClose}
              />
              {confirm && <Action className="flex-1" {...confirm} />}
            </View>
          </View>
        </View>
      </KeyboardAvoidingView>
    </AnimatedView>
  );
}

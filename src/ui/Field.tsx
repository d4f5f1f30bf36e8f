import { createContext, useId, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ChevronDown } from "./icons/chevronDown";
import { type IconComponent } from "./icons/icon";
import { Pressable } from "./Pressable";
import { ThemedText } from "./ThemedText";

/** The `nativeID` of the label above a form's control, for the `Input` inside. */
export const LabelId = createContext<string | undefined>(undefined);

/** A form's control under its label. The control names itself, so screen readers skip the label. */
export function Field({ label, children }: { label: string; children: ReactNode }) {
  const id = useId();
  return (
    <View className="gap-2">
      <ThemedText nativeID={id} aria-hidden type="Body/SM/Semi-bold" className="text-neutral-700">
        {label}
      </ThemedText>
      <LabelId value={id}>{children}</LabelId>
    </View>
  );
}

interface ChoiceBoxProps {
  label: string;
  value: string | undefined;
  placeholder: string;
  onPress: () => void;
  icon?: IconComponent | undefined;
}

/** Looks like an input, and opens the place where its value is chosen. */
export function ChoiceBox({
  label,
  value,
  placeholder,
  onPress,
  icon: Icon = ChevronDown,
}: ChoiceBoxProps) {
  return (
    <Field label={label}>
      <Pressable
        role="button"
        aria-label={value ? `${label}, ${value}` : label}
        onPress={onPress}
        className="h-12 flex-row items-center gap-2 rounded-md border border-input bg-background px-4 active:bg-neutral-100"
      >
        <ThemedText
          numberOfLines={1}
          className={cn("flex-1", value ? "text-foreground" : "text-neutral-600")}
        >
          {value || placeholder}
        </ThemedText>
        <Icon className="size-5 text-neutral-600" />
      </Pressable>
    </Field>
  );
}

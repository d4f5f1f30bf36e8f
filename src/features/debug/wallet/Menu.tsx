import { Portal } from "@rn-primitives/portal";
import { useEffect, useId, useState, type ReactNode } from "react";
import { StyleSheet, View, type ViewStyle } from "react-native";
import { cn } from "@/core/classNames";
import { onBackPress } from "@/device/backPress";
import { Button, type ButtonProps } from "@/ui/Button";
import { Pressable } from "@/ui/Pressable";
import { Label } from "../widgets";

interface MenuProps extends Omit<ButtonProps, "children"> {
  /** The button's content. */
  children: ReactNode;
  items: [label: string, onPress: () => void][];
  /** Where the open menu stands on the screen. */
  place: ViewStyle;
}

/** A button that opens a short list of actions. */
export function Menu({ items, place, ...button }: MenuProps) {
  const [isOpen, setIsOpen] = useState(false);
  const portal = useId();
  useEffect(() => (isOpen ? onBackPress(() => setIsOpen(false)) : undefined), [isOpen]);
  return (
    <>
      <Button size="none" aria-expanded={isOpen} onPress={() => setIsOpen(true)} {...button} />
      {isOpen && (
        <Portal name={portal}>
          <Pressable
            accessible={false}
            style={StyleSheet.absoluteFill}
            onPress={() => setIsOpen(false)}
          />
          <View
            role="menu"
            style={place}
            className="absolute min-w-40 rounded-2xl border border-neutral-300 bg-white"
          >
            {items.map(([label, onPress], index) => (
              <Pressable
                key={label}
                role="menuitem"
                className={cn(
                  "h-12 justify-center px-4 active:opacity-60",
                  index > 0 && "border-t border-neutral-200",
                )}
                onPress={() => {
                  setIsOpen(false);
                  onPress();
                }}
              >
                <Label>{label}</Label>
              </Pressable>
            ))}
          </View>
        </Portal>
      )}
    </>
  );
}

import { useLayoutEffect, type ReactNode } from "react";
import { View } from "react-native";
import { holdFocus } from "@/device/focus";

/**
 * Fills its parent. While `when` is set, its children stay visible but are hidden from screen
 * readers and from the browser's keyboard, which could otherwise press buttons under a sheet. The
 * focus is restored afterwards.
 */
export function Inert({ when, children }: { when: boolean; children: ReactNode }) {
  useLayoutEffect(() => (when ? holdFocus() : undefined), [when]);
  const accessibility = {
    inert: when,
    accessibilityElementsHidden: when,
    importantForAccessibility: when ? "no-hide-descendants" : "auto",
  } as const;
  return (
    <View className="flex-1" pointerEvents="box-none" {...accessibility}>
      {children}
    </View>
  );
}

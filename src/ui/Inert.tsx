import { useLayoutEffect, type ReactNode } from "react";
import { View } from "react-native";
import { holdFocus } from "@/device/focus";

/**
 * Fills its parent. While `when` is set, what it holds stays in sight but out of reach: for the
 * screen reader, and for the browser's keyboard, which would otherwise press buttons that lie
 * under a sheet. The focus returns to where it was.
 */
export function Inert({ when, children }: { when: boolean; children: ReactNode }) {
  useLayoutEffect(() => (when ? holdFocus() : undefined), [when]);
  const reach = {
    inert: when,
    accessibilityElementsHidden: when,
    importantForAccessibility: when ? "no-hide-descendants" : "auto",
  } as const;
  return (
    <View className="flex-1" pointerEvents="box-none" {...reach}>
      {children}
    </View>
  );
}

import { createContext, use, useCallback, useLayoutEffect, useRef, type ReactNode } from "react";
import { View } from "react-native";
import { holdFocus } from "@/device/focus";

const InertContext = createContext((): boolean => false);

/** Tells, whenever it is called, whether the caller lies in something inert. */
export const useInertCheck = () => use(InertContext);

/**
 * Fills its parent. While `when` is set, its children stay visible but are hidden from screen
 * readers and from the browser's keyboard, which could otherwise press buttons under a sheet. The
 * focus is restored afterwards.
 */
export function Inert({ when, children }: { when: boolean; children: ReactNode }) {
  useLayoutEffect(() => (when ? holdFocus() : undefined), [when]);
  const isOuterInert = useInertCheck();
  // Not the value itself, which would render every button below a sheet that opens.
  const isOwnInert = useRef(when);
  useLayoutEffect(() => void (isOwnInert.current = when), [when]);
  const isInert = useCallback(() => isOwnInert.current || isOuterInert(), [isOuterInert]);
  const accessibility = {
    inert: when,
    accessibilityElementsHidden: when,
    importantForAccessibility: when ? "no-hide-descendants" : "auto",
  } as const;
  // Phones leave out a view that only arranges others. Without `collapsable` this one would come and go, which
  // takes all screens out of the window and puts them back: scrolling stops, and screen readers lose their place.
  return (
    <View className="flex-1" pointerEvents="box-none" collapsable={false} {...accessibility}>
      <InertContext value={isInert}>{children}</InertContext>
    </View>
  );
}

import { createContext, use, useCallback, useLayoutEffect, useRef, type ReactNode } from "react";
import { View } from "react-native";
import { holdFocus } from "@/device/focus";

const InertCheckContext = createContext((): boolean => false);
const InertContext = createContext(false);

/** Tells, whenever it is called, whether the caller lies in something inert. */
export const useInertCheck = () => use(InertCheckContext);

/** The same for the few that have to know when it changes. */
export const useIsInert = () => use(InertContext);

/**
 * Fills its parent. While `when` is set, its children stay visible but are hidden from screen
 * readers and from the browser's keyboard, which could otherwise press buttons under a sheet. The
 * focus is restored afterwards.
 */
export function Inert({ when, children }: { when: boolean; children: ReactNode }) {
  useLayoutEffect(() => (when ? holdFocus() : undefined), [when]);
  const isInert = useIsInert() || when;
  // Buttons ask when they are pressed. The value itself would render all of them below a sheet that opens.
  const newest = useRef(isInert);
  useLayoutEffect(() => void (newest.current = isInert), [isInert]);
  const check = useCallback(() => newest.current, []);
  const accessibility = {
    inert: when,
    accessibilityElementsHidden: when,
    importantForAccessibility: when ? "no-hide-descendants" : "auto",
  } as const;
  // Phones leave out a view that only arranges others. Without `collapsable` this one would come and go, which
  // takes all screens out of the window and puts them back: scrolling stops, and screen readers lose their place.
  return (
    <View className="flex-1" pointerEvents="box-none" collapsable={false} {...accessibility}>
      <InertCheckContext value={check}>
        <InertContext value={isInert}>{children}</InertContext>
      </InertCheckContext>
    </View>
  );
}

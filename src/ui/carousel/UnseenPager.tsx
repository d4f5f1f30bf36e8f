import { View } from "react-native";
import type { SharedValue } from "react-native-reanimated";
import { useCurrentPage } from "./useCurrentPage";

interface UnseenPagerProps {
  count: number;
  progress: SharedValue<number>;
  onTurn: (to: "next" | "prev") => void;
}

/**
 * Turns the pages of a carousel without dots for a screen reader, which finds only the current page.
 * It lies behind the pages, which take all touches, because readers skip what has no size.
 */
export function UnseenPager({ count, progress, onTurn }: UnseenPagerProps) {
  const current = useCurrentPage(count, progress);
  return (
    <View
      accessible
      accessibilityRole="adjustable"
      aria-valuetext={`${current + 1} / ${count}`}
      // An iPhone says the new value by itself.
      aria-live="polite"
      accessibilityActions={[{ name: "increment" }, { name: "decrement" }]}
      onAccessibilityAction={({ nativeEvent }) =>
        onTurn(nativeEvent.actionName === "increment" ? "next" : "prev")
      }
      className="absolute inset-0"
    />
  );
}

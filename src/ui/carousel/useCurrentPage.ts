import { useState } from "react";
import { useAnimatedReaction, type SharedValue } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";

/** The page of `count` that is in front, given the position in pages, which runs past both ends in a loop. */
export function useCurrentPage(count: number, progress: SharedValue<number>) {
  const [current, setCurrent] = useState(0);
  useAnimatedReaction(
    () => ((Math.round(progress.value) % count) + count) % count,
    (page, previous) => {
      if (page !== previous) scheduleOnRN(setCurrent, page);
    },
  );
  return current;
}

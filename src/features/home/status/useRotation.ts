import { useEffect, useState } from "react";
import { Easing, useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { useIsCovered } from "@/ui/useIsCovered";

const period = 2900;
const easing = Easing.out(Easing.quad);

/** Steps through `count` entries, fading each out and the next one in. */
export function useRotation(count: number) {
  // The object is new at every step, so the fade-in also runs when the index stays the same.
  const [shown, setShown] = useState({ index: 0 });
  if (shown.index > 0 && shown.index >= count) setShown({ index: 0 });
  const presence = useSharedValue(1);
  const isCovered = useIsCovered();

  // This runs after the next entry is drawn. Started any sooner, it would show the old one again.
  useEffect(() => {
    presence.set(withTiming(1, { duration: 220, easing }));
  }, [shown, count, presence]);

  useEffect(() => {
    if (count < 2 || isCovered) return;
    const advance = () => setShown(({ index }) => ({ index: (index + 1) % count }));
    const timer = setInterval(() => {
      presence.set(
        withTiming(0, { duration: 160, easing }, (finished) => {
          if (finished) scheduleOnRN(advance);
        }),
      );
    }, period);
    return () => clearInterval(timer);
  }, [count, isCovered, presence]);

  const style = useAnimatedStyle(() => ({
    opacity: presence.get(),
    transform: [{ translateY: 4 * (1 - presence.get()) }],
  }));
  return { index: shown.index, style };
}

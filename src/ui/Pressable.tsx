import { NavigationContext } from "expo-router/react-navigation";
import { use, useMemo } from "react";
// eslint-disable-next-line phone/no-plain-pressable
import { Pressable as PlatformPressable, type GestureResponderEvent } from "react-native";
import { useNewest } from "@/device/lastInput";
import { useInertCheck } from "./Inert";
import { type PropsOf } from "./props";

export interface PressableProps extends PropsOf<typeof PlatformPressable> {
  /** Milliseconds without a press that must pass before the next press counts. */
  debounceDelay?: number | undefined;
}

/**
 * A pressable area that ignores repeated presses, so that a double tap never sends money twice. On a slow
 * phone the second tap can arrive late, when the first has opened a sheet or another screen over the area.
 */
export function Pressable({
  onPress,
  debounceDelay = 300,
  className = "",
  ...props
}: PressableProps) {
  const isFirst = useMemo(() => repeatFilter(debounceDelay), [debounceDelay]);
  const isInert = useInertCheck();
  const screen = use(NavigationContext);
  const press = useNewest((event: GestureResponderEvent) => {
    const isCovered = isInert() || screen?.isFocused() === false;
    if (!props.disabled && !isCovered && isFirst(event)) onPress?.(event);
  });
  return (
    <PlatformPressable
      onPress={onPress && press}
      // Without it, also while disabled, VoiceOver's double tap would touch the middle of the element, and
      // so press whatever lies over it: the screen's main button, say.
      onAccessibilityTap={press as () => void}
      className={className}
      {...props}
    />
  );
}
Pressable.displayName = "DebouncedPressable";

interface Press {
  /** When the app got to it. */
  now: number;
  /** When the finger touched. Screen readers and browsers don't tell. */
  touch: number;
  x: number;
  y: number;
}

/** The last press of all pressable areas. */
let latest: Press = { now: -Infinity, touch: NaN, x: NaN, y: NaN };

const isSamePlace = (a: Press, b: Press) => Math.hypot(a.x - b.x, a.y - b.y) < 30;

/**
 * Returns a check that passes only `delay` ms after the previous press, ignored presses included. The time
 * of the touch counts, since a slow phone gets to it later, and also the time now: a phone that was busy
 * gets to several touches at once, and screen readers press without one.
 */
function repeatFilter(delay: number) {
  const appearedAt = performance.now();
  let last: Press | undefined;
  return (event: GestureResponderEvent | undefined) => {
    const { timestamp = NaN, pageX = NaN, pageY = NaN } = event?.nativeEvent ?? {};
    const press = { now: performance.now(), touch: timestamp, x: pageX, y: pageY };
    // The second tap of a double tap lands on what the first has opened: the "Confirm" of a payment, say,
    // which nobody can have read yet.
    if (latest.now <= appearedAt && isSamePlace(latest, press)) last = latest;
    const isRepeat =
      last !== undefined && (press.now - last.now < delay || press.touch - last.touch < delay);
    last = latest = press;
    return !isRepeat;
  };
}

import { useEffect, useRef, useState } from "react";

interface CountdownOptions {
  /** Milliseconds between two looks at the clock. */
  interval?: number | undefined;
  onComplete?: (() => void) | undefined;
}

/**
 * Counts down to one instant. Whoever draws it keeps the target fixed: one that is worked out anew
 * each time (now plus an hour) starts the count over and over.
 */
export function useCountdown(
  target: Date | number | string,
  { interval = 1000, onComplete }: CountdownOptions = {},
) {
  const instant = new Date(target).getTime();
  const [seconds, setSeconds] = useState(() => wholeSeconds(instant - Date.now()));
  const [isComplete, setComplete] = useState(false);
  const complete = useRef(onComplete);
  complete.current = onComplete;

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const tick = () => {
      const left = instant - Date.now();
      setSeconds(wholeSeconds(left));
      setComplete(left <= 0);
      if (left <= 0) complete.current?.();
      // Ticks fall just after a unit has changed: at any other place a late timer would now and then
      // skip a second, and two countdowns side by side would change at different moments.
      else if (left > 0) timer = setTimeout(tick, Math.min(left, (left % interval) + 1));
    };
    tick();
    return () => clearTimeout(timer);
  }, [instant, interval]);

  const units = {
    days: Math.floor(seconds / 86_400),
    hours: Math.floor(seconds / 3600) % 24,
    minutes: Math.floor(seconds / 60) % 60,
    seconds: seconds % 60,
  };
  const formatted = {
    days: twoDigits(units.days),
    hours: twoDigits(units.hours),
    minutes: twoDigits(units.minutes),
    seconds: twoDigits(units.seconds),
  };
  return { ...units, isComplete, formatted };
}

/** Rounded down, so that zero shows only at the target itself; a target that is no date counts as zero. */
const wholeSeconds = (left: number) => Math.max(0, Math.floor(left / 1000)) || 0;

export const twoDigits = (value: number) => String(value).padStart(2, "0");

import { useEffect, useRef, useState } from "react";

interface CountdownOptions {
  /** The time between ticks, in milliseconds. */
  interval?: number | undefined;
  onComplete?: (() => void) | undefined;
}

/**
 * Counts down to an instant. The caller must keep the target stable: one that is computed on every
 * render (now plus an hour) restarts the countdown each time.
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
      // Ticks are aligned to just after the value changes. Otherwise a late timer could skip a
      // second, and two countdowns side by side would change at different moments.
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

/** Rounds down and never goes below zero. An invalid target counts as zero. */
const wholeSeconds = (left: number) => Math.max(0, Math.floor(left / 1000)) || 0;

export const twoDigits = (value: number) => String(value).padStart(2, "0");

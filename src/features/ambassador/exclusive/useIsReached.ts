import { useEffect, useState } from "react";

/** In a browser, a longer delay overflows and the timer fires at once. */
const MAX_DELAY_MS = 2 ** 31 - 1;

/** Whether an ISO time has come. Redraws the caller at that moment. */
export function useIsReached(time: string | null | undefined) {
  const [reachedTime, setReachedTime] = useState<string>();

  useEffect(() => {
    if (!time) return undefined;
    let timer: ReturnType<typeof setTimeout>;
    const check = () => {
      const left = Date.parse(time) - Date.now();
      if (left <= 0) setReachedTime(time);
      else if (left > 0) timer = setTimeout(check, Math.min(left, MAX_DELAY_MS));
    };
    check();
    return () => clearTimeout(timer);
  }, [time]);

  return !!time && reachedTime === time;
}

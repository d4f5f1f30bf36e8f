import { useEffect, useState } from "react";
import { AppState } from "react-native";
import { isPastTime } from "./timezones";

/** A timer with a longer delay, about 24.8 days, fires at once. */
const MAX_DELAY = 2 ** 31 - 1;

/** Whether the time has come. The component renders again at that moment. */
export function useHasPassed(time: string | undefined) {
  const [reached, setReached] = useState<string>();

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(timer);
      const left = Date.parse(time ?? "") - Date.now();
      if (left > 0) timer = setTimeout(wait, Math.min(left, MAX_DELAY));
      else if (left <= 0) setReached(time);
    };
    wait();
    // Android's timers stand still while the phone sleeps.
    const appState = AppState.addEventListener("change", wait);
    return () => {
      clearTimeout(timer);
      appState.remove();
    };
  }, [time]);

  return (time !== undefined && reached === time) || isPastTime(time);
}

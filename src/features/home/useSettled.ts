import { startTransition, useEffect, useState } from "react";

const maxWaitMs = 3000;

/**
 * True `delay` milliseconds after the first answer or failure, or after a few seconds without one, and
 * from then on. What would be in the way of something above it mounts only then.
 */
export function useSettled(isLoading: boolean, delay = 0) {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    const settle = () => startTransition(() => setSettled(true));
    const timer = setTimeout(settle, isLoading ? maxWaitMs : delay);
    return () => clearTimeout(timer);
  }, [isLoading, delay]);
  return isSettled;
}

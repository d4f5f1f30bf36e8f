import { startTransition, useEffect, useState } from "react";
import { useIsCovered } from "@/ui/useIsCovered";

const maxWaitMs = 3000;

/**
 * True `delay` milliseconds after the first answer or failure, and from then on. Without an answer it
 * turns true a few seconds after the tab was first opened, since all tabs mount when the app starts.
 * What would be in the way of something above it mounts only then.
 */
export function useSettled(isLoading: boolean, delay = 0) {
  const [isSettled, setSettled] = useState(false);
  const isCovered = useIsCovered();
  const [wasOpened, setWasOpened] = useState(false);
  if (!isCovered && !wasOpened) setWasOpened(true);

  useEffect(() => {
    if (isLoading && !wasOpened) return;
    const settle = () => startTransition(() => setSettled(true));
    const timer = setTimeout(settle, isLoading ? maxWaitMs : delay);
    return () => clearTimeout(timer);
  }, [isLoading, delay, wasOpened]);
  return isSettled;
}

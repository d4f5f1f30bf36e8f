import { useRef, useState } from "react";
import { logger } from "@/core/logger";

/** Runs a reload at most once at a time, and tells whether it is running. */
export function useBusyAction(action: () => unknown) {
  const [busy, setBusy] = useState(false);
  const running = useRef(false);
  const run = async () => {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    try {
      await action();
    } catch (error) {
      // The screen shows the failure through the state of its query.
      logger.warn("Reloading failed", { error });
    }
    running.current = false;
    setBusy(false);
  };
  return [busy, () => void run()] as const;
}

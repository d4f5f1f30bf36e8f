import { useRef, useState } from "react";
import { logger } from "@/core/logger";

/** Runs an action, such as a payment or a reload, at most once at a time, and tells whether it is running. */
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
      // Telling the user is up to the action, or to the query that it reloads.
      logger.warn("The action failed", { error });
    }
    running.current = false;
    setBusy(false);
  };
  return [busy, () => void run()] as const;
}

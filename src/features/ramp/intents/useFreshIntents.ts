import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { isTerminalStatus, type OnramperIntentStatus } from "./model";
import { onramperKeys } from "./queries";

/** Reads the list of orders again when one has ended: it is read more rarely than the order in view. */
export function useFreshIntents(status: OnramperIntentStatus | undefined) {
  const client = useQueryClient();
  const hasEnded = isTerminalStatus(status);
  useEffect(() => {
    if (hasEnded) void client.invalidateQueries({ queryKey: onramperKeys.intents() });
  }, [hasEnded, client]);
}

import { useIsCovered } from "@/ui/useIsCovered";
import { isInProgress, isTerminalStatus, type OnramperIntentStatus } from "./model";

const OFTEN_MS = 5000;
const RARELY_MS = 60_000;

/**
 * Tells how often to ask for orders with the given statuses. Rarely while another screen is in front,
 * because tabs stay mounted, but then too, since balances and the order history rely on it. And rarely
 * when a status is unknown to this version: the order may have ended.
 */
export function usePollInterval() {
  const isCovered = useIsCovered();
  return (statuses: OnramperIntentStatus[]) => {
    if (statuses.every(isTerminalStatus)) return false;
    return !isCovered && statuses.some(isInProgress) ? OFTEN_MS : RARELY_MS;
  };
}

import { startTransition, useEffect, useState } from "react";

const maxWaitMs = 3000;
/** Lets home draw the balances first. */
const drawMs = 500;

/**
 * True shortly after the first balances have arrived or failed, or after a few seconds without them.
 * The offers mount only then, because they would hold up the balances.
 */
export function useBalancesSettled(isLoading: boolean) {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    const settle = () => startTransition(() => setSettled(true));
    const timer = setTimeout(settle, isLoading ? maxWaitMs : drawMs);
    return () => clearTimeout(timer);
  }, [isLoading]);
  return isSettled;
}

import { startTransition, useEffect, useState } from "react";
import { usePortfolio } from "@/wallet/balances/portfolio";

const maxWaitMs = 3000;
/** Lets home draw the balances first. */
const drawMs = 500;

/**
 * True shortly after the first balances have arrived or failed, or after a few seconds without them. What isn't
 * in view at the start mounts only then, because it would hold up the balances.
 */
export function useBalancesSettled() {
  const { isLoading } = usePortfolio();
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    const settle = () => startTransition(() => setSettled(true));
    const timer = setTimeout(settle, isLoading ? maxWaitMs : drawMs);
    return () => clearTimeout(timer);
  }, [isLoading]);
  return isSettled;
}

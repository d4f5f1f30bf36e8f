import { useEffect } from "react";
import { useRefreshOwnBalances } from "@/wallet/balances/refreshOwn";

/** Reloads the balances when orders complete: mounted screens would not show their USDC by themselves. */
export function useFreshBalances(completedIds: string | undefined) {
  const refreshBalances = useRefreshOwnBalances();
  useEffect(() => {
    if (completedIds) refreshBalances();
  }, [completedIds, refreshBalances]);
}

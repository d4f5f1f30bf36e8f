import { useIsFetching } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { useInvalidatePointsQueries } from "@/core/points";
import { useRefreshOwnBalances } from "@/wallet/balances/refreshOwn";
import { balanceKeys } from "@/wallet/queryKeys";
import type { useStatusCarousel } from "./queries";

/**
 * Reloads money and points when an entry is new, because "Money received" and "Points earned" stood beside the
 * old balance.
 */
export function useBalancesInStep(activity: ReturnType<typeof useStatusCarousel>["data"]) {
  const refreshBalances = useRefreshOwnBalances();
  const points = useInvalidatePointsQueries();
  // At a return to the app the balances are being read already, and would begin anew. But that read may just have missed
  // the money, so another one follows it.
  const isReading =
    useIsFetching({
      queryKey: balanceKeys.portfolios,
      predicate: ({ state }) => state.fetchFailureCount === 0,
    }) > 0;
  const known = useRef<string[]>(undefined);
  useEffect(() => {
    if (!activity) return;
    const ids = activity.items.map(({ id }) => id);
    // The balances were loaded together with the first entries.
    known.current ??= ids;
    if (isReading || ids.every((id) => known.current?.includes(id))) return;
    known.current = ids;
    refreshBalances();
    void points.invalidateAll();
  }, [activity, isReading, refreshBalances, points]);
}

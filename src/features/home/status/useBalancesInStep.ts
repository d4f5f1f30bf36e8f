import { useEffect, useRef } from "react";
import { useInvalidatePointsQueries } from "@/core/points";
import { useRefreshOwnBalances } from "@/wallet/balances/refreshOwn";
import type { useStatusCarousel } from "./queries";

/**
 * Reloads money and points when an entry is new, because "Money received" and "Points earned" stood beside the
 * old balance.
 */
export function useBalancesInStep(activity: ReturnType<typeof useStatusCarousel>["data"]) {
  const refreshBalances = useRefreshOwnBalances();
  const points = useInvalidatePointsQueries();
  const known = useRef<string[]>(undefined);
  useEffect(() => {
    if (!activity) return;
    const ids = activity.items.map(({ id }) => id);
    // The balances were loaded together with the first entries.
    if (known.current && !ids.every((id) => known.current?.includes(id))) {
      refreshBalances();
      void points.invalidateAll();
    }
    known.current = ids;
  }, [activity, refreshBalances, points]);
}

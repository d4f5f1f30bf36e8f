import { useEffect, useRef } from "react";
import { useRefreshOwnBalances } from "@/wallet/balances/refreshOwn";
import type { useStatusCarousel } from "./queries";

/** Reloads the balances when an entry is new, because "Money received" stood beside the old balance. */
export function useBalancesInStep(activity: ReturnType<typeof useStatusCarousel>["data"]) {
  const refreshBalances = useRefreshOwnBalances();
  const known = useRef<string[]>(undefined);
  useEffect(() => {
    if (!activity) return;
    // A new user may have no list at all, and the first money must count as new too.
    const ids = (activity.items ?? []).map(({ id }) => id);
    // The balances were loaded together with the first entries.
    if (known.current && !ids.every((id) => known.current?.includes(id))) refreshBalances();
    known.current = ids;
  }, [activity, refreshBalances]);
}

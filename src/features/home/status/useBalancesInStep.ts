import { useEffect, useRef } from "react";
import { useRefreshOwnBalances } from "@/wallet/balances/refreshOwn";
import type { StatusCarouselItem } from "./queries";

/** Reloads the balances when an entry is new, because "Money received" stood beside the old balance. */
export function useBalancesInStep(items: StatusCarouselItem[] | null | undefined) {
  const refreshBalances = useRefreshOwnBalances();
  const known = useRef<string[]>(undefined);
  useEffect(() => {
    if (!items) return;
    const ids = items.map(({ id }) => id);
    // The balances were loaded together with the first entries.
    if (known.current && !ids.every((id) => known.current?.includes(id))) refreshBalances();
    known.current = ids;
  }, [items, refreshBalances]);
}

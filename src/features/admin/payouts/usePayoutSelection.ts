import { useState } from "react";
import type { AmbassadorRewardLedger } from "../creators/model";
import { aggregateTotals } from "./ledgers";
import { PAYOUT_MODE } from "./rules";

/** A copy of the set with the id added, or removed if it was there. */
export function toggled(ids: ReadonlySet<string>, id: string) {
  const next = new Set(ids);
  if (!next.delete(id)) next.add(id);
  return next;
}

/** A selected creator whom a filter hides still counts as selected, but is not paid. */
export function usePayoutSelection(ledgers: AmbassadorRewardLedger[], mode = PAYOUT_MODE) {
  const [selectedIds, setSelectedIds] = useState<ReadonlySet<string>>(new Set());
  const isBatch = mode === "BATCH";
  const selectedLedgers = ledgers.filter((ledger) => selectedIds.has(ledger.ambassadorUserId));
  const isAllSelected = isBatch && ledgers.length > 0 && selectedLedgers.length === ledgers.length;

  const clearAll = () => setSelectedIds(new Set());
  function selectAll(ids: string[]) {
    if (isBatch) setSelectedIds(new Set(ids));
  }

  return {
    selectedIds,
    selectedCount: selectedIds.size,
    selectedLedgers,
    selectedTotalUsdCents: aggregateTotals(selectedLedgers).totalUnpaidUsdCents,
    isAllSelected,
    clearAll,
    selectAll,
    toggleAll: (ids: string[]) => (isAllSelected ? clearAll() : selectAll(ids)),
    toggle: (id: string) =>
      setSelectedIds((ids) => (isBatch || ids.has(id) ? toggled(ids, id) : new Set([id]))),
  };
}

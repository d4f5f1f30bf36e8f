import { INTERNAL_TEAM_EMAIL_DOMAIN } from "@/core/constants";
import { isPositive, max, minus, sum } from "@/i18n/format";
import type { AmbassadorRewardLedger as Ledger } from "../creators/model";
import { listRewardLedgers, nextLedgerPage } from "../creators/service";

export const LEDGER_QUERY = {
  pageSize: 20,
  sortBy: "totalUnpaidUsdCents",
  sortOrder: "desc",
} as const;

export const PAYOUT_FILTERS = ["all", "payable_gt0", "payable_eq0"] as const;
export type PayoutFilter = (typeof PAYOUT_FILTERS)[number];

const DAY = 86_400_000;
const months = "Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec".split(" ");

/**
 * The pages are sorted by an amount that moves, so a creator can be on two of them. Listed twice,
 * they would be paid twice. The ledger that was read last wins.
 */
export function flattenLedgers(pages: { items: Ledger[] }[] = []): Ledger[] {
  const ledgers = pages.flatMap(({ items }) => items);
  return [...new Map(ledgers.map((ledger) => [ledger.ambassadorUserId, ledger])).values()];
}

/** Reads a creator's ledger anew. The backend has no call for a single one. */
export async function readLedger(creatorId: string): Promise<Ledger> {
  let page: number | undefined = 1;
  while (page) {
    const reply = await listRewardLedgers({ ...LEDGER_QUERY, page });
    const ledger = reply.items.find(({ ambassadorUserId }) => ambassadorUserId === creatorId);
    if (ledger) return ledger;
    page = nextLedgerPage({ ...reply, page });
  }
  throw new Error(`Creator ${creatorId} has no reward ledger`);
}

export const isInternalZorviEmail = (email: string | null | undefined) =>
  !!email?.trim().toLowerCase().endsWith(`@${INTERNAL_TEAM_EMAIL_DOMAIN}`);

export const filterLedgers = (ledgers: Ledger[], filter: PayoutFilter) =>
  ledgers.filter(
    ({ totalUnpaidUsdCents }) =>
      filter === "all" || isPositive(totalUnpaidUsdCents) === (filter === "payable_gt0"),
  );

export const aggregateTotals = (ledgers: Ledger[]) => ({
  totalPaidUsdCents: sum(ledgers.map((ledger) => ledger.totalPaidUsdCents)),
  totalUnpaidUsdCents: sum(ledgers.map((ledger) => ledger.totalUnpaidUsdCents)),
});

export const computeFundingShortfall = (required: string, available: string) =>
  max(minus(required, available), 0);

export const deriveCreatorDetailStats = (ledger: Ledger, now = Date.now()) => ({
  cardActivationsCount: ledger.totalCardActivationCount ?? 0,
  cardActivationEarnedUsdCents: ledger.totalCardActivationEarnedUsdCents ?? "0",
  firstSpendCount: ledger.totalFirstSpendCount ?? 0,
  firstSpendEarnedUsdCents: ledger.totalFirstSpendEarnedUsdCents ?? "0",
  feeCollectedUsdCents: ledger.totalFeeCollectionEarnedUsdCents ?? "0",
  daverizuzBonusUsdCents: ledger.totalExclusiveDaverizuzWinShareEarnedUsdCents ?? "0",
  // The ledger has no figure for the winnings themselves.
  daverizuzWinningsUsdCents: ledger.totalExclusiveDaverizuzWinShareEarnedUsdCents ?? "0",
  uplineEarnedUsdCents: ledger.totalUplineEarnedUsdCents ?? "0",
  milestoneEarnedUsdCents: ledger.totalDownlineCardActivationMilestoneEarnedUsdCents ?? "0",
  lifetimeDays: ledger.createdAt
    ? Math.max(1, Math.round((now - Date.parse(ledger.createdAt)) / DAY))
    : 0,
});

export function getPayoutPeriodLabel(today = new Date()) {
  const end = new Date(today.getFullYear(), today.getMonth() + 1, 1);
  return `Current period : 2 ${months[today.getMonth()]} to 1 ${months[end.getMonth()]} ${end.getFullYear()}`;
}

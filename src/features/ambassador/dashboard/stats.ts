import { sum } from "@/i18n/format";
import type { AmbassadorDashboardSummary, DashboardMonth } from "../model";
import type { DashboardTimeRange } from "../timeRange";

/** Amounts are cents as decimal text. A `DeltaPct` is a whole percent against the month before. */
export interface DashboardStats extends ReturnType<typeof rewardFigures> {
  monthlyEarnCents: string;
  paidCents: string;
  payableCents: string;
  totalEarnedCents: string;
  totalEarnedDeltaPct: number;
  /** Null when there are no figures at all, which hides the tile. */
  feeCollectedCents: string | null;
  feeCollectedTotalCents: string | null;
  linkClicks: number;
  linkClicksDeltaPct: number;
  signUps: number;
  signUpsDeltaPct: number;
  creatorCount: number;
  totalReferralCount: number;
}

type Kind = keyof DashboardMonth["rewards"]["byType"];

export function calcDelta(current: number, previous: number | null | undefined) {
  // Adding zero turns the -0 of a very small fall into 0.
  return previous ? Math.round(((current - previous) * 100) / previous) + 0 : 0;
}

const bucketsOf = (months: DashboardMonth[], kinds: Kind[]) =>
  months.flatMap(({ rewards }) => kinds.flatMap((kind) => rewards.byType[kind] ?? []));

const clicksOf = (month: DashboardMonth | undefined) => month?.analytics?.linkClicks?.count ?? 0;

/** Every change here compares the numbers of rewards, not their amounts. */
function rewardFigures(months: DashboardMonth[], previous: DashboardMonth[] = []) {
  const countIn = (some: DashboardMonth[], kinds: Kind[]) =>
    bucketsOf(some, kinds).reduce((sum, bucket) => sum + bucket.count, 0);
  const count = (...kinds: Kind[]) => countIn(months, kinds);
  const change = (...kinds: Kind[]) => calcDelta(count(...kinds), countIn(previous, kinds));
  const cents = (...kinds: Kind[]) =>
    sum(bucketsOf(months, kinds).map((bucket) => bucket.earnedUsdCents));
  const [exclusive, friday] = ["exclusiveDaverizuzWinShare", "fridayDrawWinShare"] as const;

  return {
    cardActivationCents: cents("cardActivation"),
    cardActivationCount: count("cardActivation"),
    cardActivationDeltaPct: change("cardActivation"),
    cardAmount: count("cardActivation"),
    // The backend does not report applications.
    cardApplications: 0,
    firstSpendCents: cents("firstSpend"),
    firstSpendCount: count("firstSpend"),
    firstSpendDeltaPct: change("firstSpend"),
    daverizuzBonusCents: cents(exclusive),
    daverizuzBonusDeltaPct: change(exclusive),
    daverizuzWinnerCount: count(exclusive),
    daverizuzWinnerDeltaPct: change(exclusive),
    fridayDrawBonusCents: cents(friday),
    fridayDrawBonusDeltaPct: change(friday),
    fridayDrawWinnerCount: count(friday),
    fridayDrawWinnerDeltaPct: change(friday),
    daverizuzCombinedBonusCents: cents(exclusive, friday),
    daverizuzCombinedWinnerCount: count(exclusive, friday),
    daverizuzCombinedBonusDeltaPct: change(exclusive, friday),
    feeCollectedDeltaPct: change("feeCollection"),
    uplineBonusCents: cents("upline"),
    uplineBonusDeltaPct: change("upline"),
  };
}

function feeFigures(months: DashboardMonth[]) {
  const buckets = months.flatMap(({ rewards }) => rewards.byType.feeCollection ?? []);
  return {
    feeCollectedCents: sum(buckets.map((bucket) => bucket.earnedUsdCents)),
    feeCollectedTotalCents: sum(buckets.map((bucket) => bucket.baseUsdCents)),
  };
}

export const EMPTY_DASHBOARD_STATS: DashboardStats = {
  ...rewardFigures([]),
  monthlyEarnCents: "0",
  paidCents: "0",
  payableCents: "0",
  totalEarnedCents: "0",
  totalEarnedDeltaPct: 0,
  feeCollectedCents: null,
  feeCollectedTotalCents: null,
  linkClicks: 0,
  linkClicksDeltaPct: 0,
  signUps: 0,
  signUpsDeltaPct: 0,
  creatorCount: 0,
  totalReferralCount: 0,
};

export function buildMonthStats(month: DashboardMonth, previous?: DashboardMonth): DashboardStats {
  const { rewards, ledger, referrals } = month;
  return {
    ...rewardFigures([month], previous && [previous]),
    ...feeFigures([month]),
    monthlyEarnCents: rewards.earnedUsdCents,
    paidCents: ledger.endTotalPaidUsdCents,
    payableCents: ledger.endTotalUnpaidUsdCents,
    totalEarnedCents: rewards.earnedUsdCents,
    totalEarnedDeltaPct: calcDelta(
      Number(rewards.earnedUsdCents),
      Number(previous?.rewards.earnedUsdCents ?? 0),
    ),
    linkClicks: clicksOf(month),
    linkClicksDeltaPct: calcDelta(clicksOf(month), clicksOf(previous)),
    signUps: referrals.newCount,
    signUpsDeltaPct: calcDelta(referrals.newCount, previous?.referrals.newCount),
    creatorCount: referrals.newAmbassadorCount ?? 0,
    totalReferralCount: referrals.newCount,
  };
}

export function buildAllTimeStats({
  overview,
  months,
}: AmbassadorDashboardSummary): DashboardStats {
  const { profile, ledger, referrals, analytics } = overview;
  return {
    ...EMPTY_DASHBOARD_STATS,
    ...rewardFigures(months),
    ...feeFigures(months),
    monthlyEarnCents: ledger.totalEarnedUsdCents,
    paidCents: ledger.totalPaidUsdCents,
    payableCents: ledger.totalUnpaidUsdCents,
    totalEarnedCents: ledger.totalEarnedUsdCents,
    linkClicks:
      analytics?.linkClicks?.totalCount ?? months.reduce((sum, month) => sum + clicksOf(month), 0),
    signUps: profile.referralCount,
    creatorCount: referrals.ambassadorCount,
    totalReferralCount: referrals.totalCount,
  };
}

/** Counts from the end of the list, whose last item is the backend's current month. */
export const getMonthKey = (range: DashboardTimeRange, months: DashboardMonth[]) =>
  range.kind === "month" ? months[months.length - 1 - range.monthOffset]?.month : undefined;

export function statsFor(range: DashboardTimeRange, summary: AmbassadorDashboardSummary | null) {
  if (!summary) return EMPTY_DASHBOARD_STATS;
  if (range.kind === "all_time") return buildAllTimeStats(summary);
  const { months } = summary;
  const key = getMonthKey(range, months);
  const index = months.findIndex(({ month }) => month === key);
  const month = months[index];
  return month ? buildMonthStats(month, months[index - 1]) : EMPTY_DASHBOARD_STATS;
}

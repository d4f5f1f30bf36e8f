import type { AmbassadorDashboardSummary, DashboardMonth } from "../model";
import { ALL_TIME } from "../timeRange";
import { calcDelta, EMPTY_DASHBOARD_STATS, statsFor } from "./stats";

const bucket = (count: number, cents: number) => ({ count, earnedUsdCents: String(cents) });

const month = (key: string, scale: number, clicks?: number): DashboardMonth => ({
  month: key,
  rewards: {
    earnedUsdCents: String(1000 * scale),
    byType: {
      cardActivation: bucket(2, 150 * scale),
      firstSpend: bucket(scale, 10),
      exclusiveDaverizuzWinShare: bucket(1, 20),
      fridayDrawWinShare: bucket(scale, 30),
      upline: bucket(0, 0),
      feeCollection: { ...bucket(1, 5), baseUsdCents: "50.5" },
    },
  },
  ledger: { endTotalPaidUsdCents: "7", endTotalUnpaidUsdCents: "8" },
  referrals: { newCount: 4 * scale },
  analytics: { linkClicks: { count: clicks ?? null } },
});

const summary: AmbassadorDashboardSummary = {
  overview: {
    profile: { isAmbassador: true, referralCount: 40 },
    ledger: { totalEarnedUsdCents: "9000", totalPaidUsdCents: "1", totalUnpaidUsdCents: "8999" },
    referrals: { totalCount: 41, ambassadorCount: 3 },
  },
  months: [month("2026-01", 1, 10), month("2026-02", 2), month("2026-03", 3, 5)],
};

const back = (monthOffset: number) => statsFor({ kind: "month", monthOffset }, summary);

test.each([
  [4, 0, 0],
  [4, undefined, 0],
  [0, 4, -100],
  [3, 2, 50],
  [1, 8, -87],
  [9, 8, 13],
  [999, 1000, 0],
])("%i against %p is a change of %i percent", (current, previous, percent) => {
  expect(calcDelta(current, previous)).toBe(percent);
});

test("a month compares counts with the month before, and only its total compares amounts", () => {
  expect(back(1)).toMatchObject({
    totalEarnedCents: "2000",
    totalEarnedDeltaPct: 100,
    cardActivationCents: "300",
    cardActivationDeltaPct: 0,
    firstSpendDeltaPct: 100,
    daverizuzCombinedBonusCents: "50",
    daverizuzCombinedWinnerCount: 3,
    daverizuzCombinedBonusDeltaPct: 50,
    linkClicks: 0,
    linkClicksDeltaPct: -100,
    paidCents: "7",
    payableCents: "8",
    creatorCount: 0,
  });
});

test("all time sums the months and takes the totals from the overview", () => {
  expect(statsFor(ALL_TIME, summary)).toMatchObject({
    totalEarnedCents: "9000",
    paidCents: "1",
    payableCents: "8999",
    cardActivationCents: "900",
    cardAmount: 6,
    feeCollectedTotalCents: "151.5",
    linkClicks: 15,
    signUps: 40,
    totalReferralCount: 41,
    creatorCount: 3,
  });
});

test.each([
  ["the oldest month", back(2)],
  ["all time", statsFor(ALL_TIME, summary)],
])("%s has no changes", (_, stats) => {
  const changes = Object.entries(stats).filter(([name]) => name.endsWith("DeltaPct"));
  expect(new Set(changes.map(([, percent]) => percent))).toEqual(new Set([0]));
});

test("a month before the first is empty", () => expect(back(3)).toBe(EMPTY_DASHBOARD_STATS));

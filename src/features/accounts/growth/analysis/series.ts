import { minus } from "@/i18n/format";
import type { GrowthChartPoint, GrowthPositionHistory, GrowthVaultHistory } from "../model";

export const DAY_SECONDS = 86_400;
export const YEAR_SECONDS = 365 * DAY_SECONDS;

export type RangeMode = "total" | "monthly";

export interface GrowthEarnAnalysis {
  yesterdayEarnings: number | null;
  lifetimeEarnings: number | null;
  earningsHistory: GrowthChartPoint[];
  apyHistory: GrowthChartPoint[];
  /** The charted range, in ISO 8601. */
  startDate: string;
  endDate: string;
}

/** Rounds down to a step, so that query keys stay the same between renders. */
export const stableTimestamp = (seconds: number, step = 300) => Math.floor(seconds / step) * step;

export const stableNow = () => stableTimestamp(Date.now() / 1000);

export const dateOf = (seconds: number) => new Date(seconds * 1000);

/** The points from the first match onward; all of them when none matches. */
function fromFirst(points: GrowthChartPoint[], matches: (point: GrowthChartPoint) => boolean) {
  const index = points.findIndex(matches);
  return index > 0 ? points.slice(index) : points;
}

export function trimTrailingZeros(points: GrowthChartPoint[]) {
  let end = points.length;
  while (points[end - 1]?.y === 0) end--;
  return end === points.length ? points : points.slice(0, end);
}

export const sliceToFirstDeposit = (points: GrowthChartPoint[]) =>
  fromFirst(points, ({ y }) => y > 0);

export const selectRecentRange = (points: GrowthChartPoint[], now: number, days: number) =>
  fromFirst(points, ({ x }) => x >= now - days * DAY_SECONDS);

export const selectApyDisplayRange = (points: GrowthChartPoint[]) =>
  selectRecentRange(points, points.at(-1)?.x ?? 0, 365);

export const getFallbackYesterdayEarnings = (points: GrowthChartPoint[]) =>
  points.length > 5 ? Number(minus(points.at(-1)!.y, points.at(-2)!.y)) : null;

/**
 * The last day's change of value also contains deposits and withdrawals. It can only be earnings
 * while it is no larger than everything the position has ever earned.
 */
function estimateYesterday(points: GrowthChartPoint[], lifetimeEarnings: number | null) {
  const change = getFallbackYesterdayEarnings(points);
  if (change === null || lifetimeEarnings === null) return null;
  return Math.abs(change) <= Math.abs(lifetimeEarnings) ? change : null;
}

export function analyse(
  position: GrowthPositionHistory | undefined,
  vault: GrowthVaultHistory | undefined,
  mode: RangeMode,
  { start, now }: { start: number; now: number },
): GrowthEarnAnalysis | null {
  if (!position && !vault) return null;
  const points = position?.dataPoints ?? [];
  const sinceFirst = sliceToFirstDeposit(points);
  const earningsHistory = mode === "total" ? sinceFirst : selectRecentRange(points, now, 30);
  const lifetimeEarnings = position?.currentState?.pnlUsd ?? null;
  const emptyStart = mode === "total" ? start : now - 30 * DAY_SECONDS;
  return {
    yesterdayEarnings:
      position?.yesterdayEarningsUsd ?? estimateYesterday(sinceFirst, lifetimeEarnings),
    lifetimeEarnings,
    earningsHistory,
    apyHistory: selectApyDisplayRange(trimTrailingZeros(vault?.netApy ?? [])),
    startDate: dateOf(earningsHistory[0]?.x ?? emptyStart).toISOString(),
    endDate: dateOf(earningsHistory.at(-1)?.x ?? now).toISOString(),
  };
}

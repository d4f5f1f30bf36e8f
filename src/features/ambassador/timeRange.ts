import { formatCustom } from "@/i18n/dates";

/** `monthOffset` counts back from the current UTC month: 0 is this month, 1 the last. */
export type DashboardTimeRange = { kind: "all_time" } | { kind: "month"; monthOffset: number };

/** Empty for all time. The end is exclusive. */
export interface DashboardTimeRangeFilter {
  startDateTime?: string;
  endDateTime?: string;
}

export const ALL_TIME: DashboardTimeRange = { kind: "all_time" };

export const getDashboardTimeRangeTabs = (): DashboardTimeRange[] => [
  ALL_TIME,
  ...[0, 1, 2].map((monthOffset) => ({ kind: "month" as const, monthOffset })),
];

/** The value of the route parameter `timeRange`. */
export const getDashboardTimeRangeKey = (range: DashboardTimeRange) =>
  range.kind === "all_time" ? "all_time" : `month:${range.monthOffset}`;

export const isSameDashboardTimeRange = (a: DashboardTimeRange, b: DashboardTimeRange) =>
  getDashboardTimeRangeKey(a) === getDashboardTimeRangeKey(b);

/** Null for a key that can't be read, which callers treat as all time. */
export function parseDashboardTimeRangeKey(key: string | undefined): DashboardTimeRange | null {
  if (key === "all_time") return ALL_TIME;
  const digits = /^month:(\d+)$/.exec(key ?? "")?.[1];
  if (digits === undefined) return null;
  const monthOffset = Number(digits);
  // A huge offset is outside the range of `Date`, whose `toISOString` would throw.
  const isDate = !Number.isNaN(monthStart(new Date(), monthOffset).getTime());
  return isDate ? { kind: "month", monthOffset } : null;
}

const monthStart = (now: Date, monthOffset: number) =>
  new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - monthOffset, 1));

export function getDashboardTimeRangeLabel(range: DashboardTimeRange, now = new Date()) {
  if (range.kind === "all_time") return "All time";
  const start = monthStart(now, range.monthOffset);
  // date-fns formats in the device's zone, where the first instant of a UTC month may lie in the month before.
  return formatCustom(new Date(start.getUTCFullYear(), start.getUTCMonth(), 15), "LLL");
}

export function getDashboardTimeRangeFilter(
  range: DashboardTimeRange,
  now = new Date(),
): DashboardTimeRangeFilter {
  if (range.kind === "all_time") return {};
  return {
    startDateTime: monthStart(now, range.monthOffset).toISOString(),
    endDateTime: monthStart(now, range.monthOffset - 1).toISOString(),
  };
}

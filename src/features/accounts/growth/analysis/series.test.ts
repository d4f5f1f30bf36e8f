import type { GrowthPositionHistory } from "../model";
import { computeXAxisLabels, nearestIndex, scalePoints } from "./chartLayout";
import { analyse, DAY_SECONDS, type RangeMode } from "./series";

const now = 1000 * DAY_SECONDS;
const window = { start: now - 730 * DAY_SECONDS, now };

/** One point a day, the last one `daysAgo` before now. */
const daily = (values: number[], daysAgo = 0) =>
  values.map((y, index) => ({ x: now - (values.length - 1 - index + daysAgo) * DAY_SECONDS, y }));

const position = (
  dataPoints: GrowthPositionHistory["dataPoints"],
  pnlUsd: number | null = null,
): GrowthPositionHistory => ({
  currentState: { timestamp: now, assets: "0", assetsUsd: 0, shares: "0", pnlUsd, roe: null },
  yesterdayEarningsUsd: null,
  dataPoints,
});

test.each<[RangeMode, number[], number, number[]]>([
  ["total", [0, 0, 5, 0, 6], 0, [5, 0, 6]],
  ["monthly", [0, 0, 5], 0, [0, 0, 5]],
  ["monthly", [1, 2, 3], 29, [2, 3]],
  ["monthly", [1, 2, 3], 31, [1, 2, 3]],
])("the %s chart of %j ending %d days ago shows %j", (mode, values, daysAgo, shown) => {
  const data = analyse(position(daily(values, daysAgo)), undefined, mode, window);
  expect(data?.earningsHistory.map(({ y }) => y)).toEqual(shown);
});

test("the APY chart drops trailing zeros and keeps the year before its last point", () => {
  const netApy = daily([...Array<number>(400).fill(0.05), 0, 0]);
  const data = analyse(undefined, { apy: [], netApy }, "total", window);
  expect(data?.apyHistory).toEqual(netApy.slice(34, 400));
});

test.each<[string, number[], number | null, number | null]>([
  ["a day's yield", [100, 100.1, 100.2, 100.3, 100.4, 100.5], 0.5, 0.1],
  ["a deposit", [100, 100.1, 100.2, 100.3, 100.4, 1100.45], 0.45, null],
  ["a withdrawal", [100, 100.1, 100.2, 100.3, 100.4, 50.5], 0.5, null],
  ["too short a history", [0, 100.1, 100.2, 100.3, 100.4, 100.5], 0.5, null],
  ["unknown lifetime earnings", [100, 100.1, 100.2, 100.3, 100.4, 100.5], null, null],
])("yesterday's earnings are estimated from %s", (_, values, lifetime, yesterday) => {
  const data = analyse(position(daily(values), lifetime), undefined, "total", window);
  expect(data?.yesterdayEarnings).toBe(yesterday);
});

test.each([
  [30, [0, 5, 10, 15, 20, 25, 29]],
  [28, [0, 5, 10, 15, 20, 27]],
  [8, [0, 2, 4, 7]],
  [7, [0, 1, 2, 3, 4, 5, 6]],
  [1, [0]],
])("%d points are labelled at %j", (count, indices) => {
  const points = daily(Array<number>(count).fill(1));
  const scaled = scalePoints(points, 330, 180);
  const labels = computeXAxisLabels(points, scaled, 330);
  expect(labels.map(({ x }) => nearestIndex(scaled, x))).toEqual(indices);
});

import {
  getDashboardTimeRangeFilter,
  getDashboardTimeRangeKey,
  getDashboardTimeRangeLabel,
  getDashboardTimeRangeTabs,
  parseDashboardTimeRangeKey,
} from "./timeRange";

test.each([
  ["2026-01-15T10:00:00Z", 1, "Dec", "2025-12-01", "2026-01-01"],
  ["2026-01-15T10:00:00Z", 2, "Nov", "2025-11-01", "2025-12-01"],
  ["2026-02-01T04:30:00Z", 0, "Feb", "2026-02-01", "2026-03-01"],
  ["2026-03-31T23:59:59Z", 1, "Feb", "2026-02-01", "2026-03-01"],
])("at %s, %i months back is %s", (now, monthOffset, label, start, end) => {
  const range = { kind: "month", monthOffset } as const;
  expect(getDashboardTimeRangeLabel(range, new Date(now))).toBe(label);
  expect(getDashboardTimeRangeFilter(range, new Date(now))).toEqual({
    startDateTime: `${start}T00:00:00.000Z`,
    endDateTime: `${end}T00:00:00.000Z`,
  });
});

test("every tab survives the trip through its key", () => {
  const tabs = getDashboardTimeRangeTabs();
  const keys = tabs.map(getDashboardTimeRangeKey);
  expect(keys).toEqual(["all_time", "month:0", "month:1", "month:2"]);
  expect(keys.map(parseDashboardTimeRangeKey)).toEqual(tabs);
});

test.each([
  undefined,
  "",
  "month:",
  "month:-1",
  "month:abc",
  "Month:1",
  "month:1 ",
  "month:99999999",
])("%p is no time range", (key) => expect(parseDashboardTimeRangeKey(key)).toBeNull());

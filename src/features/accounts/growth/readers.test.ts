import { projectEarnings, resolveApy } from "./earnings";
import { parseDataPoints, parsePositionState, parseVaultSummary, seriesOf } from "./readers";

test.each<[string, unknown, unknown[]]>([
  ["no list", "[1]", []],
  ["objects and JSON strings", [{ a: 1 }, '{"a":2}'], [{ a: 1 }, { a: 2 }]],
  ["a whole list in the first item", ['[{"a":1}]', "broken"], [{ a: 1 }]],
  ["one value in the first item", ['{"a":1}', "broken"], [{ a: 1 }]],
  ["a broken string after an object", [{ a: 1 }, "broken"], [{ a: 1 }, "broken"]],
  ["nothing readable", ["broken"], []],
])("data points sent as %s", (_, sent, read) => {
  expect(parseDataPoints(sent)).toEqual(read);
});

test("a series is sorted, reads numeric strings and drops points without a number", () => {
  const points = [
    { timestamp: "2", v: "0.5" },
    { timestamp: 3, v: null },
    null,
    { timestamp: 1, v: 4 },
  ];
  expect(seriesOf(points, "v")).toEqual([
    { x: 1, y: 4 },
    { x: 2, y: 0.5 },
  ]);
});

test("a position state without a value is no state", () => {
  expect(parsePositionState({ timestamp: 1, pnlUsd: 3 })).toBeNull();
  expect(parsePositionState({ timestamp: "1", assetsUsd: "2.5" })).toMatchObject({
    assetsUsd: 2.5,
    shares: "0",
    pnlUsd: null,
  });
});

test.each([
  ["90D", { quarterlyNetApy: "0.07", monthlyNetApy: 0.061 }, 0.07],
  ["90D", { quarterlyNetApy: "", monthlyNetApy: 0.061 }, 0.061],
  // In percent.
  ["90D", { monthlyNetApy: 6.1 }, 0.05],
  ["90D", { weeklyNetApy: 0.02 }, 0.05],
  ["7D", { weeklyNetApy: 0 }, 0],
  ["Instant", { dailyNetApy: 0.09 }, 0.05],
] as const)("the %s APY of %j is %d", (period, fields, apy) => {
  expect(resolveApy(parseVaultSummary({ netApy: "0.05", ...fields }), period)).toBe(apy);
});

test.each([
  [1000, 0.06, "1M", { value: "5.00", isPerThousand: false }],
  [250, 0.05, "3M", { value: "3.12", isPerThousand: false }],
  [100, 0.29, "1Y", { value: "29.00", isPerThousand: false }],
  [0, 0.0523, "1M", { value: "52.30", isPerThousand: true }],
  [1000, null, "1Y", null],
  [undefined, 0.06, "1Y", null],
] as const)("$%d at %d over %s", (balance, apy, period, projection) => {
  expect(projectEarnings(balance, apy, period)).toEqual(projection);
});

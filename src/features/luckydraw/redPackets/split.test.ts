import { lt, plus } from "@/i18n/format";
import { formatShareLink } from "./defaults";
import { splitRedPackets, splitRedPacketsEqually } from "./split";

const sum = (shares: string[]) => shares.reduce(plus, "0");
const chances = [0, 0.25, 0.5, 0.999_999, 1 - 2 ** -53];

afterEach(() => jest.restoreAllMocks());

test.each<[total: string, count: number, places: number, shares: string[]]>([
  ["10", 3, 2, ["3.33", "3.33", "3.34"]],
  ["5.35", 5, 2, ["1.07", "1.07", "1.07", "1.07", "1.07"]],
  ["10", 1, 2, ["10.00"]],
  ["7", 2, 0, ["3", "4"]],
  ["123456789012345678.000000000000000001", 1, 18, ["123456789012345678.000000000000000001"]],
])("%s in %d equal shares", (total, count, places, shares) => {
  expect(splitRedPacketsEqually(total, count, 6, places)).toEqual(shares);
});

test.each<[total: string, count: number, places: number, price: string | null, least: string]>([
  ["10", 5, 2, "1", "0.50"],
  ["5", 5, 2, null, "0.01"],
  ["5", 5, 2, "0", "0.01"],
  ["0.001", 8, 8, "60000", "0.00000834"],
  // In floating-point numbers a share came out one unit too small here.
  ["0.25", 5, 8, "24", "0.02083334"],
  ["2.5", 5, 2, "1", "0.50"],
  ["10", 1, 2, "1", "10.00"],
])("%s in %d random shares at %d places, each worth it", (total, count, places, price, least) => {
  for (const chance of [...chances, ...Array.from({ length: 200 }, Math.random)]) {
    jest.spyOn(Math, "random").mockReturnValue(chance);
    const shares = splitRedPackets(total, count, 6, places, price);
    expect(shares).toHaveLength(count);
    expect(shares.filter((share) => lt(share, least))).toEqual([]);
    expect(shares.every((share) => (share.split(".")[1] ?? "").length === places)).toBe(true);
    expect(sum(shares)).toBe(plus(total, 0));
  }
});

test("luck decides: a share can be small, or nearly twice the average", () => {
  const first = (chance: number) => {
    jest.spyOn(Math, "random").mockReturnValue(chance);
    return splitRedPackets("10", 5, 6, 2, "1")[0];
  };
  expect([0, 0.5, 1 - 2 ** -53].map(first)).toEqual(["0.50", "1.85", "3.19"]);
});

test.each([
  ["0", 5],
  ["-1", 5],
  ["ten", 5],
  ["10", 0],
])("a draw of %s in %d is refused", (total, count) => {
  expect(() => splitRedPackets(total, count)).toThrow(
    `Invalid parameters: total=${total}, count=${count}`,
  );
});

test("a long link is shortened for the eye alone", () => {
  const whole = formatShareLink("a-long-share-code", false);
  expect(whole).toMatch(/\/luckydraw\/a-long-share-code$/);
  expect(formatShareLink("a-long-share-code")).toBe(`${whole.slice(0, 18)}...${whole.slice(-9)}`);
});

import { formatAmount, parseAmount } from "./amounts";

test.each([
  ["1.2345678", 1_234_567n],
  [".5", 500_000n],
  ["1.", 1_000_000n],
  ["1.2.3", 1_200_000n],
  ["-2", -2_000_000n],
  ["", 0n],
  [".", 0n],
  ["1e5", 0n],
  ["0x10", 0n],
])("%j is %s base units", (text, units) => expect(parseAmount(text, 6)).toBe(units));

test("an amount is cut, never rounded", () => {
  expect(formatAmount(100_012_399n, 8)).toBe("1.000123");
});

import { computeWithdrawFee, displayedMaximum, profitRatioOf, typedAmount } from "./amounts";

jest.mock("../../growthAccounts", () => ({ WITHDRAW_FEE_ENABLED: true, WITHDRAW_FEE_RATE: 0.05 }));

test.each([
  ["12.34567", "100", "12.3456"],
  ["1.2.3x", "100", "1.23"],
  ["11", "10.005", "10.00"],
  ["1.2301", "1.234567", "1.23"],
  ["", "0", ""],
  ["5", undefined, "5"],
])("typing %j with %s available gives %j", (text, available, amount) => {
  expect(typedAmount(text, displayedMaximum(available))).toBe(amount);
});

test.each([
  [200, 1_000_000n],
  [1500, 5_000_000n],
  [0.8, 0n],
  [-20, 0n],
  [null, 0n],
])("withdrawing $100 of $1,000 with a profit of %s costs %d", (pnlUsd, fee) => {
  const state = { timestamp: 0, assets: "0", assetsUsd: 1000, shares: "0", pnlUsd, roe: null };
  expect(computeWithdrawFee(100_000_000n, profitRatioOf(state))).toBe(fee);
});

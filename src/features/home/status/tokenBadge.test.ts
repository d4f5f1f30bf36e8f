import { tokenBadgeOf } from "./tokenBadge";

// Jest loads every picture as the same value, so they are replaced by their names.
jest.mock("@/i18n/tokens", () => ({
  ...jest.requireActual<object>("@/i18n/tokens"),
  getTokenIcon: (symbol: string) => (["USDC", "NVDAX"].includes(symbol) ? symbol : null),
}));

test.each([
  ["+12.50 USDC", "USDC"],
  ["1 usdc", "USDC"],
  ["+0.5 NVDA", "NVDAX"],
  ["5USDC", null],
  ["5 _USDC", null],
  ["+10 pts", null],
  ["USDC 12", null],
  ["", null],
])("%j has the badge %s", (amount, badge) => {
  expect(tokenBadgeOf(amount)).toBe(badge);
});

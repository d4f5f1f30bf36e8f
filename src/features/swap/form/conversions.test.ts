import {
  acceptAmountText,
  describeFees,
  dollarsToBuy,
  sellReferenceAmount,
  tokensToSell,
} from "./conversions";

const mockDecimalSign = jest.fn(() => ".");
jest.mock("@/device/locale", () => ({
  ...jest.requireActual<object>("@/device/locale"),
  decimalSign: () => mockDecimalSign(),
}));

test.each([
  [".", "$1,250.5", "1250.5"],
  [",", "12,50", "12.50"],
  [".", "0.123456789", "0.123456789"],
  [".", "1.2.", undefined],
])("with the decimal sign %j, typing %j gives %j", (sign, typed, kept) => {
  mockDecimalSign.mockReturnValue(sign);
  expect(acceptAmountText(typed)).toBe(kept);
});

test.each([
  ["0.0001", "0.00001", "base", "10.05"],
  ["0.00010001", "0.00001", "base", "10.06"],
  ["0.00010001", "0.00001", "base-sepolia", "10.00"],
  ["0.0001", "0", "base", ""],
  [".", "0.00001", "base", ""],
] as const)("%s tokens at %s per dollar on %s cost %j", (tokens, price, chainId, dollars) => {
  expect(dollarsToBuy(tokens, price, chainId)).toBe(dollars);
});

test("tokens arrive whole when the network cost comes on top", () => {
  expect(dollarsToBuy("0.0001", "0.00001", "solana", "0.33")).toBe("10.39");
});

test.each([
  ["10", "50000", "base", "0.00020100"],
  ["10", "30000", "base-sepolia", "0.00033334"],
  ["10", "0", "base", ""],
] as const)("$%s at $%s per token on %s take %j", (dollars, price, chainId, tokens) => {
  expect(tokensToSell(dollars, price, chainId, 8)).toBe(tokens);
});

test("the reference amount is a millionth, or the token's smallest unit", () => {
  expect([8, 2, 0].map(sellReferenceAmount)).toEqual(["0.000001", "0.01", "1"]);
});

test.each([
  ["0.03", "0.05", "$0.08"],
  ["0.03", null, "$0.03 + 0.0001 NVDA"],
  [undefined, "0.005", "$0.005"],
  [undefined, null, "0.0001 NVDA"],
])("a network cost of %s and a swap fee of %s read %s", (network, amountUsd, text) => {
  const businessFee = { amountUsd, tokenDisplay: "0.0001 NVDA" };
  const feePayment = { amountUsd: network };
  expect(describeFees({ isLoadingFeePayment: false, feePayment, businessFee })).toBe(text);
});

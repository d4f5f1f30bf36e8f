import type { SwapQuote } from "../engine/model";
import {
  acceptAmountText,
  describeFees,
  dollarsToBuy,
  isFairPrice,
  marketPriceOf,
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

const quoteAt = (price: string, route = "deep", sellAmount = 1000n) =>
  ({ price, route, sellAmount }) as SwapQuote;
const small = (price: string, route = "deep") => quoteAt(price, route, 10n);

test.each([
  ["in the same pools", "95", small("100"), "200", true],
  ["worse than a small one in the same pools", "94", small("100"), "90", false],
  ["worse than both in other pools", "23", small("100", "other"), "100", false],
  ["worse only than a small one in a forgotten pool", "99", small("150", "other"), "100", true],
  ["worse only than a closed market", "99", small("100", "other"), "150", true],
  ["worse than a small one, without a market price", "23", small("100", "other"), undefined, false],
  ["without a small one", "95", undefined, "100", true],
  ["worse than the market, without a small one", "23", undefined, "100", false],
  ["that nothing can be compared with", "100", undefined, undefined, undefined],
])("a trade %s: %s, %j, %s", (_name, price, data, market, isFair) => {
  expect(isFairPrice(quoteAt(price), { data, isLoading: false }, market)).toBe(isFair);
});

test("a trade is judged once the small one is known, and a tiny one is always fair", () => {
  const known = { data: small("100"), isLoading: false };
  expect(isFairPrice(null, known, "100")).toBeUndefined();
  expect(isFairPrice(quoteAt("100"), { data: undefined, isLoading: true }, "100")).toBeUndefined();
  expect(isFairPrice(quoteAt("50", "deep", 9n), known, "100")).toBe(true);
});

test.each([
  [8, "50000", "500", "0.002"],
  [6, "400", "400", "0.0025"],
  [18, "0.5", "0.0000000000005", "2000000000000"],
  [8, "0", undefined, undefined],
  [8, null, undefined, undefined],
])(
  "a token with %i decimals at $%s is sold at %s and bought at %s",
  (decimals, usd, sold, bought) => {
    const selling = { sellDecimals: decimals, buyDecimals: 6 };
    const buying = { sellDecimals: 6, buyDecimals: decimals };
    expect(marketPriceOf(selling, usd, "1")).toBe(sold);
    expect(marketPriceOf(buying, "1", usd)).toBe(bought);
  },
);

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

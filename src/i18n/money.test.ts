import {
  addThousandsSeparator,
  ceil,
  centsToDollars,
  div,
  dollarsToCents,
  floor,
  formatCardBalance,
  formatCurrency,
  formatNumber,
  formatPoints,
  formatSmallUsdValue,
  formatTransactionAmount,
  formatUSD,
  formatUsdValueOrPlaceholder,
  gt,
  isValidCurrencyInput,
  isValidNumber,
  lte,
  max,
  minus,
  parseCurrencyInput,
  plus,
  round,
  times,
  toBigNumber,
} from "./format";

test("sums are exact, and quotients have no exponent", () => {
  expect(plus("0.1", 0.2)).toBe("0.3");
  expect(minus("1", 10n ** 20n)).toBe("-99999999999999999999");
  expect(times("123456789012345678.9", 10)).toBe("1234567890123456789");
  expect(div(1, 3)).toBe("0.33333333333333333333");
  expect(div("0.05", 100000)).toBe("0.0000005");
  expect(max("9", "10")).toBe("10");
});

test.each([
  [floor, "1234.5", 2, "1234.50"],
  [floor, "0.999", 0, "0"],
  [floor, "-0.001", 2, "0.00"],
  [ceil, "0.001", 2, "0.01"],
  [round, "0.125", 2, "0.13"],
])("%p of %s at %i places is %s", (operation, value, places, text) => {
  expect(operation(value, places)).toBe(text);
});

test("comparing with a placeholder is false both ways", () => {
  expect(toBigNumber("--").isNaN()).toBe(true);
  expect([gt("--", 1), lte("--", 1), gt(1, "--"), lte(1, "")]).toEqual(Array(4).fill(false));
  expect(gt(10n ** 18n, "999999999999999999.9")).toBe(true);
});

test.each([
  ["999.999", {}, "$999.99"],
  ["-12.345", {}, "-$12.34"],
  ["-0.001", {}, "$0.00"],
  [0.125, {}, "$0.12"],
  [0.125, { truncate: false }, "$0.13"],
  [1234.567, { precision: 0 }, "$1,234"],
  // In floats 0.29 × 100 is 28.999…, which would lose a cent.
  ["0.29", {}, "$0.29"],
])("formatCurrency of %s with %o is %s", (value, options, text) => {
  expect(formatCurrency(value, options)).toBe(text);
});

test.each([
  ["1234.567", {}, "$1,234.56"],
  ["1234.5", { trimTrailingZeros: true }, "$1,234.5"],
  ["1200", { trimTrailingZeros: true }, "$1,200"],
  ["1234.567", { useGrouping: false }, "$1234.56"],
  ["42.9", { precision: 0, symbol: " USDC", symbolPosition: "after" as const }, "42 USDC"],
  ["1999999", { compact: true }, "$1.99M"],
])("formatUSD of %s with %o is %s", (value, options, text) => {
  expect(formatUSD(value, options)).toBe(text);
});

test.each([
  [0.5, "$0.50"],
  [0.01, "$0.01"],
  [0.0099, "$0.009"],
  [0.001, "$0.001"],
  [0.0000123, "$0.00001"],
  [0.0000000001, "$0.00000000"],
  [-0.004, "-$0.004"],
  [0, "$0.00"],
])("formatSmallUsdValue of %s is %s", (value, text) => {
  expect(formatSmallUsdValue(value)).toBe(text);
});

test("a missing value shows the placeholder, zero does not", () => {
  expect(formatUsdValueOrPlaceholder(null)).toBe("--");
  expect(formatUsdValueOrPlaceholder(undefined, "-")).toBe("-");
  expect(formatUsdValueOrPlaceholder(0)).toBe("$0.00");
});

test.each([
  [12.345, 1235],
  [0.1, 10],
  [-1.005, -100],
  [0.0049, 0],
])("%s dollars are %i cents", (dollars, cents) => {
  expect(dollarsToCents(dollars)).toBe(cents);
});

test("cents read as dollars", () => {
  expect(centsToDollars(123456)).toBe(1234.56);
  expect([5, 0, 100000].map(formatCardBalance)).toEqual(["$0.05", "$0.00", "$1,000.00"]);
  expect(formatTransactionAmount(12345, true)).toBe("+$123.45");
  expect(formatTransactionAmount(-123456, false)).toBe("-$1234.56");
});

test("points and plain numbers", () => {
  expect(formatPoints(1234567.8)).toBe("1,234,567");
  expect(formatPoints(1250, { compact: true })).toBe("1.2K");
  expect(formatNumber("12.5", { precision: 2, trimTrailingZeros: true })).toBe("12.5");
  expect(formatNumber(100, { precision: 0, trimTrailingZeros: true })).toBe("100");
  expect(addThousandsSeparator("-1234567.8912")).toBe("-1,234,567.8912");
});

test.each([
  [" -3 ", true],
  ["1.", false],
  [".5", false],
  ["1e5", false],
  ["", false],
  [Infinity, false],
  [null, false],
])("isValidNumber of %p is %p", (value, valid) => {
  expect(isValidNumber(value)).toBe(valid);
});

test.each([
  ["$1,234.56", true, 1234.56],
  ["12.", true, 12],
  ["1,23", false, 123],
  ["12.345", false, 12.345],
  ["", false, 0],
  ["lots", false, 0],
])("the typed amount %p is valid: %p", (text, valid, value) => {
  expect(isValidCurrencyInput(text)).toBe(valid);
  expect(parseCurrencyInput(text)).toBe(value);
});

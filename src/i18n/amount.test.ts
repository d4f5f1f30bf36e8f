import { decimalSign } from "@/device/locale";
import {
  checkSufficientBalance,
  formatInputOnBlur,
  formatTokenAmount,
  formatTokenDisplay,
  formatTokenValue,
  handleAmountInputChange,
  hasTokenBalance,
  isStableCoin,
  limitDecimalPlaces,
  parseTokenAmount,
  sanitizeNumberInput,
  tokenToUsdValue,
  usdToTokenAmount,
  validateNumberInput,
  validateUSDInput,
  wholeNumberOf,
} from "./format";

jest.mock("@/device/locale", () => ({ decimalSign: jest.fn(() => ".") }));

test.each([
  ["1234567", 6, {}, "1.234567"],
  [1230000, 6, {}, "1.23"],
  [1239999n, 6, { precision: 2 }, "1.23"],
  ["1999999", 6, { precision: 2, trimTrailingZeros: false }, "1.99"],
  ["5", 6, { precision: 2, trimTrailingZeros: false }, "0.00"],
  ["2500", 0, {}, "2500"],
  ["123456789012345678901234567", 18, {}, "123456789.012345678901234567"],
])("formatTokenAmount of %s with %i decimals and %o is %s", (amount, decimals, options, text) => {
  expect(formatTokenAmount(amount, decimals, options)).toBe(text);
});

test.each([
  ["1.5", 6, "1500000"],
  [".1", 6, "100000"],
  ["0.0000005", 6, "1"],
  ["1.23456789", 0, "1"],
  ["", 6, "0"],
  [undefined, 6, "0"],
])("parseTokenAmount of %p with %i decimals is %s", (text, decimals, amount) => {
  expect(parseTokenAmount(text, decimals)).toBe(amount);
});

test("an invalid amount counts as zero and is logged", () => {
  const report = jest.spyOn(console, "error").mockImplementation();
  expect(formatTokenAmount("1.5")).toBe("0");
  expect(parseTokenAmount("1e5", 6)).toBe("0");
  expect(report.mock.calls.map(([message]) => message)).toEqual([
    "Error formatting token amount:",
    "Error parsing token amount:",
  ]);
  report.mockRestore();
});

test("tokens and dollars convert at a price", () => {
  expect(tokenToUsdValue("1500000", 6, "2")).toBe("3");
  expect(tokenToUsdValue("1500000", 6, null)).toBeNull();
  expect(formatTokenValue("1500000", 6, 2)).toBe("$3.00");
  expect(formatTokenValue("1500000", 6, null)).toBe("--");
  expect(usdToTokenAmount(10, 2, 6)).toBe("5000000");
  expect(usdToTokenAmount("0.05", 100000, 8)).toBe("50");
  expect(usdToTokenAmount(10, 0, 6)).toBe("0");
});

test("large amounts are abbreviated", () => {
  expect(formatTokenDisplay(1234567n * 10n ** 6n)).toBe("1.23M");
  expect(formatTokenDisplay("1500000000")).toBe("1.50K");
  expect(formatTokenDisplay("999500000")).toBe("999.5");
  expect(formatTokenDisplay("500000000", 6, 100)).toBe("500");
});

test("balances", () => {
  expect(hasTokenBalance("9007199254740993", "9007199254740992")).toBe(true);
  expect(hasTokenBalance("5", 5n)).toBe(true);
  expect(checkSufficientBalance("1.1", "1")).toEqual({ sufficient: false, shortfall: "0.1" });
  expect(checkSufficientBalance("1", "1.0")).toEqual({ sufficient: true });
  expect(checkSufficientBalance("1", "--")).toEqual({ sufficient: false });
  expect(["USDC", "usdc", "DAI"].map(isStableCoin)).toEqual([true, false, true]);
});

test.each([
  ["1,000.5", "1000.5"],
  ["12.3456789", "12.345678"],
  ["1.2.3", "1.23"],
  ["12,", "12."],
  ["12.5,", "12.5"],
  ["12,50", "12.50"],
  ["1,250", "1250"],
  ["$1,250 USD", "1250"],
  ["0,125", "0.125"],
  ["1,2505", "1.2505"],
  ["1,250,000", "1250000"],
  ["1.234,56", "1234.56"],
  ["1.234.567,89", "1234567.89"],
  ["1.250", "1.250"],
  ["-5", "5"],
  ["abc", ""],
])("typing %s leaves %s", (typed, text) => {
  expect(handleAmountInputChange(typed)).toBe(text);
});

test.each([
  ["12,50", "12.50"],
  ["1,250", "1.250"],
  ["1,000.5", "1000.5"],
])("where the comma is the decimal sign, typing %s leaves %s", (typed, text) => {
  jest.mocked(decimalSign).mockReturnValueOnce(",");
  expect(handleAmountInputChange(typed)).toBe(text);
});

test.each([
  ["1,000", 1000],
  ["50.000", 50_000],
  ["1,000,000", 1_000_000],
  ["5,00,000", 500_000],
  ["50 000", 50_000],
  ["50000.00", 50_000],
  ["50000,00", 50_000],
  ["50000.000", 50_000],
  ["1,000.50", 1000],
  ["1.000,50", 1000],
  ["2,5", 2],
  ["$1,000", undefined],
  ["", undefined],
])("%j is the whole number %p", (text, number) => {
  expect(wholeNumberOf(text)).toBe(number);
});

test("negative numbers and whole ones", () => {
  expect(sanitizeNumberInput("-1-2", true)).toBe("-12");
  expect(limitDecimalPlaces("1.5", 0)).toBe("1.");
});

test.each([
  ["5.", "5"],
  [".5", "0.5"],
  [".", ""],
  ["007", "7"],
  ["00.5", "0.5"],
  ["0.50", "0.50"],
  ["00", "0"],
])("a field left with %s shows %p", (typed, text) => {
  expect(formatInputOnBlur(typed)).toBe(text);
});

test.each([
  [" ", {}, "Empty input"],
  ["abc", {}, "Invalid number"],
  ["0.0", { allowZero: false }, "Zero not allowed"],
  ["12.345", { maxDecimals: 2 }, "Maximum 2 decimal places allowed"],
  ["4", { min: 5 }, "Value must be at least 5"],
  ["-6", { min: -5, allowNegative: true }, "Value must be at least -5"],
  ["6", { max: 5 }, "Value must be at most 5"],
])("validating %p with %o says %s", (text, options, error) => {
  expect(validateNumberInput(text, options)).toEqual({ valid: false, error });
});

test("a valid amount comes back cleaned", () => {
  expect(validateUSDInput("$1,000.50")).toEqual({ valid: true, value: "1000.50" });
  expect(validateUSDInput("0")).toEqual({ valid: true, value: "0" });
});

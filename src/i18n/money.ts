import { BigNumber } from "bignumber.js";
import {
  type Decimal,
  abbreviateNumber,
  abs,
  addThousandsSeparator,
  div,
  floor,
  formatNumber,
  gte,
  times,
  toBigNumber,
} from "./decimal";

// Amounts are truncated, never rounded up, so that users never see more money than they have.

/** The digits of a dollar amount, always in US format. */
export function formatUSD(
  value: Decimal,
  {
    precision = 2,
    symbol = "$",
    symbolPosition = "before",
    useGrouping = true,
    compact = false,
    trimTrailingZeros = false,
  }: {
    precision?: number;
    symbol?: string;
    symbolPosition?: "before" | "after";
    useGrouping?: boolean;
    compact?: boolean;
    trimTrailingZeros?: boolean;
  } = {},
) {
  const digits = formatNumber(value, { precision, trimTrailingZeros });
  const text = compact
    ? abbreviateNumber(value, precision)
    : useGrouping
      ? addThousandsSeparator(digits)
      : digits;
  return symbolPosition === "before" ? symbol + text : text + symbol;
}

/** An amount in a currency and locale of the caller's choice, its minus sign before the symbol. */
export function formatCurrency(
  value: Decimal,
  {
    locale = "en-US",
    currency = "USD",
    notation = "standard",
    precision = 2,
    truncate = true,
  }: {
    locale?: string;
    currency?: string;
    notation?: "standard" | "compact";
    precision?: number;
    truncate?: boolean;
  } = {},
) {
  const amount = truncate ? floor(value, precision) : toBigNumber(value).toFixed();
  return currencyFormat(locale, currency, notation, precision).format(Number(amount));
}

const formats = new Map<string, Intl.NumberFormat>();

/**
 * Formatters are cached: creating one takes milliseconds on a phone, and lists show hundreds of
 * amounts.
 */
function currencyFormat(
  locale: string,
  currency: string,
  notation: "standard" | "compact",
  digits: number,
) {
  const key = [locale, currency, notation, digits].join();
  let format = formats.get(key);
  if (!format) {
    format = new Intl.NumberFormat(locale, {
      style: "currency",
      currency,
      notation,
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    });
    formats.set(key, format);
  }
  return format;
}

export const formatUsdValueOrPlaceholder = (
  value: Decimal | null | undefined,
  placeholder = "--",
) => (value == null ? placeholder : formatCurrency(value));

/** Shows as many decimals as an amount below one cent needs, at most eight. */
export function formatSmallUsdValue(value: Decimal) {
  const { e: exponent } = toBigNumber(value);
  const tiny = exponent !== null && exponent < -2;
  return formatCurrency(value, { precision: tiny ? Math.min(-exponent, 8) : 2 });
}

export const centsToDollars = (cents: Decimal) => toBigNumber(cents).div(100).toNumber();

/** To the nearest cent; half a cent goes up, also below zero. */
export const dollarsToCents = (dollars: Decimal) =>
  toBigNumber(times(dollars, 100)).integerValue(BigNumber.ROUND_HALF_CEIL).toNumber();

/** Card and creator money, which the backend counts in cents. */
export const formatCardBalance = (cents: Decimal) => formatUSD(centsToDollars(cents));

export const formatTransactionAmount = (cents: Decimal, isCredit: boolean) =>
  `${isCredit ? "+" : "-"}$${floor(div(abs(cents), 100))}`;

export const formatPoints = (points: Decimal, { compact = false } = {}) =>
  compact && gte(points, 1000)
    ? abbreviateNumber(points, 1)
    : addThousandsSeparator(floor(points, 0));

export function parseCurrencyInput(text: string) {
  const value = toBigNumber(text.replace(/[$,]/g, "").trim());
  return value.isNaN() ? 0 : value.toNumber();
}

export const isValidCurrencyInput = (text: string) =>
  /^\$?(\d{1,3}(,\d{3})*|\d+)(\.\d{0,2})?$/.test(text.trim());

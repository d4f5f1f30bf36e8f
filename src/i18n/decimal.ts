import { BigNumber as Base } from "bignumber.js";

/**
 * Quotients keep 20 places, rounded half up. A text that is not a number gives NaN instead of
 * throwing.
 */
const Big = Base.clone({ DECIMAL_PLACES: 20, ROUNDING_MODE: Base.ROUND_HALF_UP, STRICT: false });

export type BigNumber = Base;
/** An exact amount: a decimal text, a whole number of any size, a number or a big decimal. */
export type Decimal = string | number | bigint | BigNumber;

export const toBigNumber = (value: Decimal): BigNumber =>
  value instanceof Big ? value : new Big(value);
export const bigIntToBigNumber = (value: bigint): BigNumber => new Big(value);

export const BIG_ZERO = toBigNumber(0);
export const BIG_ONE = toBigNumber(1);

export const plus = (a: Decimal, b: Decimal) => toBigNumber(a).plus(toBigNumber(b)).toFixed();
export const minus = (a: Decimal, b: Decimal) => toBigNumber(a).minus(toBigNumber(b)).toFixed();
export const times = (a: Decimal, b: Decimal) => toBigNumber(a).times(toBigNumber(b)).toFixed();
export const div = (a: Decimal, b: Decimal) => toBigNumber(a).div(toBigNumber(b)).toFixed();
export const sum = (values: Decimal[]) =>
  values.reduce<string>((total, value) => plus(total, value), "0");

/** Truncates toward zero, so that an amount is never shown as more than it is. */
export const floor = (value: Decimal, places = 2) => rounded(value, places, Base.ROUND_DOWN);
export const ceil = (value: Decimal, places = 2) => rounded(value, places, Base.ROUND_CEIL);
export const round = (value: Decimal, places = 2) => rounded(value, places, Base.ROUND_HALF_UP);

// Adding zero turns the "-0.00" of a tiny negative amount into "0.00".
const rounded = (value: Decimal, places: number, mode: Base.RoundingMode) =>
  toBigNumber(value).decimalPlaces(places, mode).plus(0).toFixed(places);

// A comparison with a non-number, such as the placeholder "--", is false.
export const gt = (a: Decimal, b: Decimal) => toBigNumber(a).gt(toBigNumber(b));
export const gte = (a: Decimal, b: Decimal) => toBigNumber(a).gte(toBigNumber(b));
export const lt = (a: Decimal, b: Decimal) => toBigNumber(a).lt(toBigNumber(b));
export const lte = (a: Decimal, b: Decimal) => toBigNumber(a).lte(toBigNumber(b));
export const isPositive = (value: Decimal) => gt(value, 0);

export const max = (a: Decimal, b: Decimal) => Big.max(toBigNumber(a), toBigNumber(b)).toFixed();
export const abs = (value: Decimal) => toBigNumber(value).abs().toFixed();

export function isValidNumber(value: unknown): boolean {
  if (typeof value === "number") return Number.isFinite(value);
  return typeof value === "string" && /^-?\d+(\.\d+)?$/.test(value.trim());
}

/** Plain digits for amount fields and percentages, cut to `precision` places. */
export function formatNumber(
  value: Decimal,
  {
    precision,
    trimTrailingZeros = false,
  }: { precision?: number; trimTrailingZeros?: boolean } = {},
) {
  const text = precision === undefined ? toBigNumber(value).toFixed() : floor(value, precision);
  return trimTrailingZeros ? withoutTrailingZeros(text) : text;
}

export const withoutTrailingZeros = (text: string) =>
  text.includes(".") ? text.replace(/\.?0+$/, "") : text;

export function addThousandsSeparator(text: string) {
  const [whole = "", ...fraction] = text.split(".");
  return [whole.replace(/\B(?=(\d{3})+$)/g, ","), ...fraction].join(".");
}

const magnitudes = [
  ["T", 1e12],
  ["B", 1e9],
  ["M", 1e6],
  ["K", 1e3],
] as const;

/** 1234567 reads "1.23M" with two decimals. */
export function abbreviateNumber(value: Decimal, decimals: number) {
  const [suffix, unit] = magnitudes.find(([, size]) => gte(abs(value), size)) ?? ["", 1];
  return floor(div(value, unit), decimals) + suffix;
}

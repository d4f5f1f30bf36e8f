import { decimalSign } from "@/device/locale";
import {
  type Decimal,
  abbreviateNumber,
  div,
  formatNumber,
  gt,
  gte,
  isPositive,
  lt,
  lte,
  minus,
  times,
  toBigNumber,
} from "./decimal";
import { formatCurrency } from "./money";
import { TokenSymbol } from "./tokenSymbols";

/** A token amount as the chain counts it: a whole number of the token's smallest unit. */
export type BaseUnits = bigint | number | string;

export function formatTokenAmount(
  amount: BaseUnits,
  decimals = 6,
  { precision = decimals, trimTrailingZeros = true } = {},
) {
  try {
    const value = toBigNumber(BigInt(amount)).shiftedBy(-decimals);
    return formatNumber(value, { precision, trimTrailingZeros });
  } catch (error) {
    console.error("Error formatting token amount:", error);
    return "0";
  }
}

/** Converts a decimal text to base units. Digits beyond the token's decimals round half up. */
export function parseTokenAmount(text: string | null | undefined, decimals: number) {
  if (!text?.trim()) return "0";
  const digits = /^(-?\d*)\.?(\d*)$/.exec(text);
  if (!digits) {
    console.error("Error parsing token amount:", new Error(`"${text}" is no decimal number.`));
    return "0";
  }
  const value = toBigNumber(`${digits[1]}.${digits[2]}0`).shiftedBy(decimals);
  return value.decimalPlaces(0).toFixed();
}

export function tokenToUsdValue(amount: BaseUnits, decimals: number, price: Decimal | null) {
  return price === null ? null : times(formatTokenAmount(amount, decimals), price);
}

export function formatTokenValue(amount: BaseUnits, decimals: number, price: Decimal | null) {
  const value = tokenToUsdValue(amount, decimals, price);
  return value === null ? "--" : formatCurrency(value, { truncate: false });
}

export const usdToTokenAmount = (usd: Decimal, price: Decimal, decimals: number) =>
  toBigNumber(price).isZero() ? "0" : parseTokenAmount(div(usd, price), decimals);

export const hasTokenBalance = (balance: BaseUnits, amount: BaseUnits) => gte(balance, amount);

/** Amounts of `threshold` whole tokens or more are abbreviated: "1.23M". */
export function formatTokenDisplay(amount: BaseUnits, decimals = 6, threshold = 1000) {
  const value = formatTokenAmount(amount, decimals);
  return gte(value, threshold) && gte(value, 1000) ? abbreviateNumber(value, 2) : value;
}

const stableCoins = new Set<string>([TokenSymbol.USDC, "USDT", "DAI"]);

export const isStableCoin = (symbol: string) => stableCoins.has(symbol);

const swappedSigns: Record<string, string> = { ",": ".", ".": "," };

/**
 * Writes the decimal sign as a point, because dropping a comma would turn 12,50 into 1250. Keypads
 * offer a comma in every region, and people paste amounts from others, so its place tells its meaning.
 */
export function withDecimalPoint(text: string): string {
  if (!text.includes(",")) return text;
  if (text.endsWith(",")) {
    const before = text.slice(0, -1);
    return /[.,]/.test(before) ? withDecimalPoint(before) : `${before}.`;
  }
  if (text.includes(".")) {
    const isPointLast = text.lastIndexOf(".") > text.lastIndexOf(",");
    return isPointLast ? text : text.replace(/[.,]/g, (sign) => swappedSigns[sign]!);
  }
  const [whole = "", fraction = "", ...more] = text.split(",");
  const mayBeThousands = /[1-9]/.test(whole) && /^\d{3}(?!\d)/.test(fraction);
  return mayBeThousands || more.length > 0
    ? text.replaceAll(decimalSign(), ".")
    : `${whole}.${fraction}`;
}

/**
 * Takes the thousands' signs out of a whole number. Keypads offer "." and "," for whole numbers too, and
 * people paste numbers from other regions: whichever sign stands before exactly three digits groups them,
 * because nobody gives a whole number three decimals.
 */
export const ungrouped = (text: string) =>
  text.replace(/^\D*\d{1,3}([.,'’\s])(?:\d{2,3}\1)*\d{3}(?!\d)/, (number) =>
    number.replace(/[.,'’\s]/g, ""),
  );

/** The number at the start of a text for a whole number, without its decimals. */
export function wholeNumberOf(text: string): number | undefined {
  const number = parseInt(ungrouped(text), 10);
  return Number.isNaN(number) ? undefined : number;
}

/** Keeps only the digits and one decimal point of the input. */
export function sanitizeNumberInput(text: string, allowNegative = false) {
  const typed = withDecimalPoint(text);
  const kept = typed.replace(allowNegative ? /[^\d.-]/g : /[^\d.]/g, "");
  const [whole = "", ...fraction] = kept.replaceAll("-", "").split(".");
  const number = fraction.length > 0 ? `${whole}.${fraction.join("")}` : whole;
  return kept.startsWith("-") ? `-${number}` : number;
}

/** Truncates the fraction but keeps a trailing point, so that the user can go on typing. */
export function limitDecimalPlaces(text: string, places: number) {
  const point = text.indexOf(".");
  return point < 0 ? text : text.slice(0, point + 1 + places);
}

/** What an amount field shows after a key press. */
export const handleAmountInputChange = (
  text: string,
  { maxDecimals = 6, allowNegative = false } = {},
) => limitDecimalPlaces(sanitizeNumberInput(text, allowNegative), maxDecimals);

/** Normalizes an amount field on blur: "5." becomes "5", ".5" becomes "0.5", "007" becomes "7". */
export const formatInputOnBlur = (text: string) =>
  text
    .replace(/\.$/, "")
    .replace(/^\./, "0.")
    .replace(/^0+(?=\d)/, "");

export type InputCheck = { valid: true; value: string } | { valid: false; error: string };

const refused = (error: string): InputCheck => ({ valid: false, error });

export function validateNumberInput(
  text: string,
  {
    maxDecimals = Infinity,
    min = -Infinity,
    max = Infinity,
    allowNegative = false,
    allowZero = true,
  }: {
    maxDecimals?: number | undefined;
    min?: number | string | undefined;
    max?: number | string | undefined;
    allowNegative?: boolean | undefined;
    allowZero?: boolean | undefined;
  } = {},
): InputCheck {
  if (!text.trim()) return refused("Empty input");
  const value = sanitizeNumberInput(text, allowNegative);
  const number = toBigNumber(value);
  if (number.isNaN()) return refused("Invalid number");
  if (number.isZero() && !allowZero) return refused("Zero not allowed");
  const places = value.split(".")[1]?.length ?? 0;
  if (places > maxDecimals) return refused(`Maximum ${maxDecimals} decimal places allowed`);
  if (lt(number, min)) return refused(`Value must be at least ${min}`);
  if (gt(number, max)) return refused(`Value must be at most ${max}`);
  return { valid: true, value };
}

export const validateTokenInput = (text: string, decimals: number) =>
  validateNumberInput(text, { maxDecimals: decimals, min: 0 });

export const validateUSDInput = (text: string) =>
  validateNumberInput(text, { maxDecimals: 2, min: 0 });

export function checkSufficientBalance(
  amount: Decimal,
  balance: Decimal,
): { sufficient: boolean; shortfall?: string } {
  if (lte(amount, balance)) return { sufficient: true };
  const shortfall = minus(amount, balance);
  return isPositive(shortfall) ? { sufficient: false, shortfall } : { sufficient: false };
}

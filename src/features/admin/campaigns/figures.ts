import { toBigNumber, withDecimalPoint, wholeNumberOf as readWholeNumber } from "@/i18n/format";

/* Forms keep figures as they were typed. These functions read them. */

const orNull = (value: number) => (Number.isFinite(value) ? value : null);

/** A comma before exactly three digits separates thousands. */
const withoutSeparators = (text: string) => text.replace(/,(?=\d{3}(?!\d))/g, "");

/** The integer at the start of the text. */
export const wholeNumberOf = (text: string) => readWholeNumber(text) ?? null;

/** The decimal number at the start of the text. */
export const decimalNumberOf = (text: string) =>
  orNull(parseFloat(withoutSeparators(withDecimalPoint(text))));

/** An amount of money in plain digits. Nothing is skipped: "1,000.50" is no amount. */
export function amountOf(text: string) {
  const typed = withDecimalPoint(text.trim());
  return /^(\d+\.?\d*|\.\d+)(e\d\d?)?$/.test(typed) ? toBigNumber(typed).toFixed() : null;
}

export const isBaseUnits = (text: string) => /^\d+$/.test(text);

export const winnersOf = (text: string) => wholeNumberOf(text) || 1;

export const nextRank = (tiers: { rankIndex: number }[]) =>
  Math.max(0, ...tiers.map(({ rankIndex }) => rankIndex)) + 1;

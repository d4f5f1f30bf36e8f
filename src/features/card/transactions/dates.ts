import { format } from "date-fns/format";
import { isThisYear } from "date-fns/isThisYear";
import { isValid } from "date-fns/isValid";
import { parseISO } from "date-fns/parseISO";
import { formatDateKey, formatMonth, isToday, isYesterday } from "@/i18n/dates";
import { isCollateralTransaction, isSpendTransaction, type CardTransaction } from "./model";

/*
 * Days are those of the device's time zone. Dates are written in English in every language, as on
 * the card's statement; only the month tabs follow the app's language.
 */

/** The time that a record names, if it names a readable one. */
export function timeOf(transaction: CardTransaction): string | undefined {
  let time: string | undefined;
  if (isSpendTransaction(transaction)) {
    time = transaction.spend.authorizedAt || transaction.spend.postedAt;
  } else if (isCollateralTransaction(transaction)) {
    time = transaction.collateral.postedAt;
  }
  // `parseISO` throws for a number.
  return typeof time === "string" && isValid(parseISO(time)) ? time : undefined;
}

export function getTransactionDate(transaction: CardTransaction) {
  const time = timeOf(transaction);
  return time ? parseISO(time) : new Date();
}

/** Takes a date-time text or a day key, which `parseISO`, unlike `Date`, reads as a local day. */
export function formatDisplayDate(value: string, withTime = false) {
  const date = parseISO(value);
  let day = format(date, isThisYear(date) ? "MMM d" : "MMM d, yyyy");
  if (isToday(date)) day = "Today";
  if (isYesterday(date)) day = "Yesterday";
  return withTime ? `${day}, ${format(date, "h:mm a")}` : day;
}

export const formatDetailDate = (value: string) =>
  format(parseISO(value), "MMMM d, yyyy, h:mm aaa");

export interface DayGroup<Transaction> {
  date: string;
  displayDate: string;
  transactions: Transaction[];
}

/** The latest day first; within a day the records keep their order. */
export function groupTransactionsByDate<Transaction extends CardTransaction>(
  transactions: Transaction[],
): DayGroup<Transaction>[] {
  const days: Record<string, Transaction[]> = {};
  for (const transaction of transactions) {
    (days[formatDateKey(getTransactionDate(transaction))] ??= []).push(transaction);
  }
  return Object.entries(days)
    .sort(([a], [b]) => (a < b ? 1 : -1))
    .map(([date, ofDay]) => ({ date, displayDate: formatDisplayDate(date), transactions: ofDay }));
}

export interface DateRange {
  startDate: string;
  endDate: string;
}

/** Months count from 0, and may lie outside the year: -1 is the December before. */
export const monthRange = (year: number, month: number, lastMonth = month): DateRange => ({
  startDate: new Date(year, month, 1).toISOString(),
  endDate: new Date(year, lastMonth + 1, 0, 23, 59, 59, 999).toISOString(),
});

export interface MonthTab {
  id: string;
  value: string;
  label: string;
  range: DateRange;
  year?: number;
  month?: number;
}

export function generateMonthTabs(
  t: (key: "thisMonth" | "last12Months") => string,
  now = new Date(),
): MonthTab[] {
  const months = [2, 1, 0].map((monthsAgo) => {
    const first = new Date(now.getFullYear(), now.getMonth() - monthsAgo, 1);
    const [year, month] = [first.getFullYear(), first.getMonth()];
    const value = `${year}-${month}`;
    const label = monthsAgo === 0 ? t("thisMonth") : formatMonth(first);
    return { id: value, value, label, range: monthRange(year, month), year, month };
  });
  const value = "last-12-months";
  const range = monthRange(now.getFullYear(), now.getMonth() - 12, now.getMonth());
  return [...months, { id: value, value, label: t("last12Months"), range }];
}

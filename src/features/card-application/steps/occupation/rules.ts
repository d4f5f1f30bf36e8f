import BigNumber from "bignumber.js";
import { ungrouped } from "@/i18n/format";

export interface OccupationAnswers {
  occupation: string | undefined;
  /** As the field shows it. */
  salary: string;
  accountPurpose: string | undefined;
  expectedMonthlyVolume: string | undefined;
}

const inThrees = (text: string) => text.replace(/\D/g, "").replace(/\B(?=(\d{3})+$)/g, ",");

/** The part of a changed text that wasn't there before. */
function typedInto(before: string, text: string) {
  const most = Math.min(before.length, text.length);
  let start = 0;
  while (start < most && before[start] === text[start]) start++;
  let end = 0;
  while (end < most - start && before.at(-1 - end) === text.at(-1 - end)) end++;
  return text.slice(start, text.length - end);
}

/**
 * What the field shows after a change: the digits, grouped in threes. A sign that the user typed stays until
 * it turns out to group them too, because it may begin the decimals, which must not make the number larger.
 */
export function formatSalary(text: string, shown = "") {
  const kept = text.replace(/[^\d.,]/g, "");
  const hasOnlyOwnCommas = shown === inThrees(shown) && !/[.,]/.test(typedInto(shown, kept));
  return hasOnlyOwnCommas || /^\d*$/.test(ungrouped(kept)) ? inThrees(kept) : kept;
}

/** The number at the start of the text, without grouping or leading zeros. Undefined if it has none. */
export function parseSalary(text: string) {
  const number = /^\s*\+?(\d*\.?\d+)/.exec(ungrouped(text.replace("$", "")))?.[1];
  return number && new BigNumber(number).toFixed();
}

/** The name of the first validation message that applies. */
export function problemWith(answers: OccupationAnswers) {
  if (!answers.occupation) return "occupationRequired";
  if (!answers.salary.trim()) return "salaryRequired";
  if (!parseSalary(answers.salary)) return "salaryInvalid";
  if (!answers.accountPurpose) return "purposeRequired";
  return answers.expectedMonthlyVolume ? undefined : "monthlySpendRequired";
}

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

const digitsIn = (text: string) => text.replace(/\D/g, "").length;

/** The decimals of a text, with their sign. Nobody gives a salary three of them. */
const decimals = /[.,]\d{0,2}$/;

/**
 * What the field shows after a change: the digits, grouped in threes. Decimals that the user types stay,
 * because they must not make the number larger.
 */
export function formatSalary(text: string, shown = "") {
  const kept = text.replace(/[^\d.,]/g, "");
  const start = kept.search(decimals);
  // A quick key finds the field's own commas where an earlier key had them, so "10,00" may be a thousand. Only a
  // sign that was just typed or pasted begins decimals, and they go on while the field shows some.
  const added = digitsIn(kept) - digitsIn(shown);
  const areMeant = added === 0 ? /[.,]$/.test(kept) : Math.abs(added) > 1 || decimals.test(shown);
  if (start < 0 || !areMeant) return inThrees(kept);
  return inThrees(kept.slice(0, start)) + kept.slice(start);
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

import BigNumber from "bignumber.js";

export interface OccupationAnswers {
  occupation: string | undefined;
  /** As the field shows it. */
  salary: string;
  accountPurpose: string | undefined;
  expectedMonthlyVolume: string | undefined;
}

/** Keeps the digits and groups them in threes. */
export const formatSalary = (text: string) =>
  text.replace(/\D/g, "").replace(/\B(?=(\d{3})+$)/g, ",");

/** The number at the start of the text, without grouping or leading zeros. Undefined if it has none. */
export function parseSalary(text: string) {
  const number = /^\s*\+?(\d*\.?\d+)/.exec(text.replace(/[,$]/g, ""))?.[1];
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

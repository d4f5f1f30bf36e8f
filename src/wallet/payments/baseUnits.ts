import { isValidNumber, parseTokenAmount } from "@/i18n/format";

/** Converts whole tokens to base units. Throws unless the amount is a positive number. */
export function baseUnitsOf(amount: string, decimals: number): bigint {
  const units = isValidNumber(amount) ? BigInt(parseTokenAmount(amount, decimals)) : 0n;
  if (units <= 0n) throw new Error(`"${amount}" is no amount to send`);
  return units;
}

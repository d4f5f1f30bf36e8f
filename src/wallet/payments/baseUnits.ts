import { isValidNumber, parseTokenAmount } from "@/i18n/format";

/** An amount of whole tokens as the chain counts it. Whatever is no positive amount throws. */
export function baseUnitsOf(amount: string, decimals: number): bigint {
  const units = isValidNumber(amount) ? BigInt(parseTokenAmount(amount, decimals)) : 0n;
  if (units <= 0n) throw new Error(`"${amount}" is no amount to send`);
  return units;
}

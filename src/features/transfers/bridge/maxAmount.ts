import { floor, isPositive, minus, withoutTrailingZeros } from "@/i18n/format";

/** The value for an amount field's "Max": the balance minus the reserve, rounded down to `decimals`. */
export function maxAmountOf(
  balance: string | null | undefined,
  decimals: number,
  reserve?: string | null,
) {
  const rest = balance ? minus(balance, reserve || "0") : "0";
  if (!isPositive(rest)) return { maxAmount: "0", isZero: true };
  return { maxAmount: withoutTrailingZeros(floor(rest, decimals)), isZero: false };
}

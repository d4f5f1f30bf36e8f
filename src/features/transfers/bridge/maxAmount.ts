import { floor, isPositive, minus, withoutTrailingZeros } from "@/i18n/format";

/** What an amount field's "Max" fills in: the balance without what is kept back, cut to whole `decimals`. */
export function maxAmountOf(
  balance: string | null | undefined,
  decimals: number,
  reserve?: string | null,
) {
  const rest = balance ? minus(balance, reserve || "0") : "0";
  if (!isPositive(rest)) return { maxAmount: "0", isZero: true };
  return { maxAmount: withoutTrailingZeros(floor(rest, decimals)), isZero: false };
}

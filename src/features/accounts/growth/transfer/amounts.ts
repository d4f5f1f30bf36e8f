import { floor, gt, handleAmountInputChange, max } from "@/i18n/format";
import { WITHDRAW_FEE_ENABLED, WITHDRAW_FEE_RATE } from "../../growthAccounts";
import type { GrowthPositionState } from "../model";

/** Cuts the available USDC to whole cents, as far as it is known. */
export const displayedMaximum = (available: string | null | undefined) =>
  available == null ? undefined : floor(max(available, 0), 2);

/** What the amount field holds after a key press. An unknown maximum clamps nothing. */
export function typedAmount(text: string, maximum: string | undefined) {
  const amount = handleAmountInputChange(text, { maxDecimals: 4 });
  return maximum !== undefined && gt(amount, maximum) ? maximum : amount;
}

/** The share of a position's value that is profit; undefined when it can't be told. */
export function profitRatioOf(state: GrowthPositionState | null | undefined) {
  if (!state || state.pnlUsd === null || state.assetsUsd <= 0) return undefined;
  return Math.max(state.pnlUsd, 0) / state.assetsUsd;
}

/** The fee rate applied to the profit that the amount contains. Unlike other fees it rounds down. */
export function computeWithdrawFee(amount: bigint, profitRatio: number | undefined): bigint {
  if (!WITHDRAW_FEE_ENABLED || profitRatio === undefined || !Number.isFinite(profitRatio))
    return 0n;
  const rate = WITHDRAW_FEE_RATE * Math.min(Math.max(profitRatio, 0), 1);
  return rate > 0 ? (amount * BigInt(Math.round(rate * 10_000))) / 10_000n : 0n;
}

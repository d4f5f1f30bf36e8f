import { truncateAddress } from "@/core/text";
import type { BridgeInfo } from "@/features/transfers/bridge/bridgeInfo";
import { gt, isPositive } from "@/i18n/format";
import { dollarsToCents } from "../data/cardUtils";

/** "wait" stands for no amount yet, and for a balance that is not known. */
export type TopUpStep = "wait" | "insufficient" | "move" | "continue";

export function topUpStepOf(
  amount: string,
  balanceUsd: string | null | undefined,
  bridge: BridgeInfo,
  isTestToken: boolean,
): TopUpStep {
  if (!isPositive(amount) || bridge.isUnknown) return "wait";
  // With USDC the total may be unknown while Base alone is known to hold enough.
  if (balanceUsd == null) return isTestToken ? "wait" : "continue";
  if (bridge.insufficientTotal || gt(amount, balanceUsd)) return "insufficient";
  return bridge.needsBridge ? "move" : "continue";
}

export function isWithdrawable(amount: string, creditLimit: number | undefined) {
  const cents = dollarsToCents(amount);
  return cents >= 1 && cents <= (creditLimit ?? 0);
}

export const shortHash = (hash: string) => truncateAddress(hash, { prefix: 10, suffix: 8 });

export const shortAddress = (address: string) => truncateAddress(address, { prefix: 6 });

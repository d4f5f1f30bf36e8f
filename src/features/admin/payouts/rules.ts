import { evmAddress } from "@/core/api/schemas";
import { centsToDollars } from "@/i18n/format";
import { getBackendChainName, getDefaultChainId } from "@/wallet/chains";
import { baseUnitsOf } from "@/wallet/payments/baseUnits";
import type { AmbassadorRewardLedger } from "../creators/model";

/** "BATCH" lets staff select several creators, and pays them all in one transaction. */
export type PayoutMode = "INDIVIDUAL" | "BATCH";

export const PAYOUT_MODE = "INDIVIDUAL" as PayoutMode;
export const PAYOUT_TOKEN_SYMBOL = "USDC";

export const getPayoutChainId = getDefaultChainId;

export function getCreatorWalletAddress({ ambassadorUserId, wallets }: AmbassadorRewardLedger) {
  if (!wallets?.length) {
    throw new Error(`Creator ${ambassadorUserId} has no wallet address for payout`);
  }
  const chainName = getBackendChainName(getPayoutChainId());
  if (!chainName) throw new Error(`Unsupported payout chain: ${getPayoutChainId()}`);
  const wallet = wallets.find((one) => one.chain === chainName && one.walletType === "EOA");
  if (wallet) {
    if (evmAddress.safeParse(wallet.address).success) return wallet.address;
    throw new Error(`Creator ${ambassadorUserId} has an invalid ${chainName} wallet address`);
  }
  const available = wallets.map(({ chain, walletType }) => `${chain}/${walletType}`).join(", ");
  throw new Error(
    `Creator ${ambassadorUserId} has no ${chainName} EOA wallet (available: ${available})`,
  );
}

/** In base units. A fraction of a cent is rounded to the nearest cent. */
export const transferAmountOf = (cents: string, decimals: number) =>
  baseUnitsOf(centsToDollars(cents).toFixed(2), decimals);

export const PAYOUT_STEPS = ["creating", "transferring", "confirming"] as const;
export type PayoutStep = (typeof PAYOUT_STEPS)[number];

export type StepStatus = "done" | "active" | "pending" | "error";

export function stepStatus(line: PayoutStep, current: PayoutStep | "done", hasFailed: boolean) {
  if (line === current) return hasFailed ? "error" : "active";
  const isPast = current === "done" || PAYOUT_STEPS.indexOf(line) < PAYOUT_STEPS.indexOf(current);
  return isPast ? "done" : "pending";
}

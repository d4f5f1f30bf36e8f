import type { Address } from "viem";
import { i18n } from "@/i18n/i18n";
import { getErrorMessage } from "@/wallet/errorMessages";
import { PaymentFailed, type PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay } from "@/wallet/payments/pay";
import { FEE_COLLECTOR_ADDRESS, type GrowthAccount } from "../../growthAccounts";
import type { GrowthTransferDirection } from "../model";
import { buildDepositCalls, buildWithdrawWithFeeCalls, canTransferToVaults } from "../vault";
import { computeWithdrawFee } from "./amounts";

export const GROWTH_FLOW = "growth";

export interface GrowthTransfer {
  direction: GrowthTransferDirection;
  /** In base units of USDC. */
  amount: bigint;
  profitRatio?: number | undefined;
  /** Names the transfer in the notice and the toast of a late result. */
  label?: string | undefined;
}

/** The one user operation of a deposit or a withdrawal. */
export async function buildPayment(
  { vaultAddress: vault, assetAddress: token }: GrowthAccount,
  owner: Address | undefined,
  { direction, amount, profitRatio }: GrowthTransfer,
) {
  if (!owner) throw new Error("No wallet address");
  if (!canTransferToVaults()) throw new Error("Growth vaults exist on Base main net only");
  const isDeposit = direction === "deposit";
  const fee = computeWithdrawFee(amount, profitRatio);
  const calls = await (isDeposit
    ? buildDepositCalls(token, vault, amount, owner)
    : buildWithdrawWithFeeCalls(vault, token, amount, owner, owner, FEE_COLLECTOR_ADDRESS, fee));
  // Both name the vault, so that equal amounts from two vaults don't count as one payment.
  const summary = isDeposit
    ? { payee: vault, token, amount }
    : { payee: owner, token: vault, amount };
  return { calls, summary };
}

/** Sends a deposit or a withdrawal. It never rejects. */
export async function sendTransfer(
  pay: Pay,
  account: GrowthAccount,
  owner: Address | undefined,
  transfer: GrowthTransfer,
): Promise<PaymentOutcome> {
  // Building the calls asks the chain, and the phone may fall asleep meanwhile.
  const confirmedAt = Date.now();
  let payment;
  try {
    payment = await buildPayment(account, owner, transfer);
  } catch (error) {
    // These messages are for the log; the user reads the general text.
    const shortMessage = i18n.t("growth.transferResult.failDesc");
    return {
      status: "failed",
      error: new PaymentFailed(Object.assign(error as Error, { shortMessage })),
    };
  }
  return pay({ ...payment, flow: GROWTH_FLOW, label: transfer.label, confirmedAt });
}

/** Never the error's own message: viem puts the RPC address, with its access key, into that. */
export const failureText = (error: PaymentFailed) =>
  getErrorMessage(error, i18n.t("growth.transferResult.failDesc"));

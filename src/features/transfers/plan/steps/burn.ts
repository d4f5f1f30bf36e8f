import { formatTokenAmount, gt, times } from "@/i18n/format";
import { i18n } from "@/i18n/i18n";
import { loadEvm } from "@/wallet/libraries";
import { getPublicClientForChain } from "@/wallet/evm/clients";
import { getSolanaConnection } from "@/wallet/solana/connection";
import { buildEvmBurnCalls } from "../../cctp/evmCalls";
import { forgetCctpFeeRates, getCctpTransferFee, type CctpTransferFee } from "../../cctp/fees";
import { CCTP_CONFIG_EVM, type CctpRoute } from "../../cctp/routes";
import {
  buildSolanaDepositForBurnTransaction,
  readClaimTable,
} from "../../cctp/solanaTransactions";
import { failure, type StepExecutionResult } from "../execution";
import type { TransferPlanStep } from "../model";
import { log, ownAddressOn, type StepRunContext } from "./context";
import { resultOf } from "./result";
import { addFeeIfDue, payStepOnSolana } from "./solana";

/**
 * A thousandth of the amount, rounded up. The usual rate is a tenth of that, so that a small change can
 * double it, and the rate that users review comes with the app.
 */
const toleratedFee = (amount: bigint) => (amount + 999n) / 1000n;

interface Burn extends CctpTransferFee {
  planId: string;
  stepId: string;
  route: CctpRoute;
  amount: bigint;
  destinationAddress: string;
}

/** Burns the money on the source chain, at most once per step. */
export async function executeBurnStep(
  step: TransferPlanStep,
  context: StepRunContext,
): Promise<StepExecutionResult> {
  const { planId, plan, route } = context;
  if (!planId || !plan || !route) return failure("Plan or route not ready");
  const { stepId } = step;
  log.info("Executing CCTP burn step", { stepId, planId, direction: route.direction });
  const { amount, recipient, fee: reviewedFee } = plan.metadata;
  if (!amount) return failure("Missing amount in plan metadata");
  if (!recipient) return failure("Missing recipient in plan metadata");
  const own = ownAddressOn(route.destinationChain, context);
  // On Solana only the recipient's wallet can claim, so a burn for another wallet would be lost.
  if (own?.toLowerCase() !== recipient.toLowerCase()) {
    return failure("This move belongs to another wallet");
  }
  return resultOf("CCTP burn failed", "Burn transaction failed", async () => {
    const fee = await getCctpTransferFee(route, BigInt(amount));
    log.info("Fee calculation", { maxFee: String(fee.maxFee), ...route });
    const hasDoubled = reviewedFee && gt(formatTokenAmount(fee.maxFee), times(reviewedFee, 2));
    if (hasDoubled && fee.maxFee > toleratedFee(BigInt(amount))) {
      forgetCctpFeeRates();
      throw new Error(i18n.t("transferPlan.feeTooHigh"));
    }
    const burn: Burn = {
      ...fee,
      planId,
      stepId,
      route,
      amount: BigInt(amount),
      destinationAddress: recipient,
    };
    return route.sourceChain === "solana" ? burnOnSolana(burn, context) : burnOnBase(burn, context);
  });
}

async function burnOnBase(
  { planId, stepId, ...burn }: Burn,
  { kernelClient, sendUserOperationWithPlan, beforeLeaving }: StepRunContext,
) {
  if (!kernelClient) throw new Error("ZeroDev not ready");
  const { evmNetwork, solanaNetwork } = burn.route;
  // Without the lookup table the claim can't be built, so nothing may be burned.
  await readClaimTable(burn.route, await getSolanaConnection(solanaNetwork));

  const { usdcAddress, tokenMessengerAddress } = CCTP_CONFIG_EVM[evmNetwork];
  const { erc20Abi } = await loadEvm();
  const allowance = await (
    await getPublicClientForChain(evmNetwork)
  ).readContract({
    address: usdcAddress,
    abi: erc20Abi,
    functionName: "allowance",
    args: [kernelClient.account.address, tokenMessengerAddress],
  });
  const calls = await buildEvmBurnCalls({ ...burn, skipApprove: allowance >= burn.amount });
  const hash = await sendUserOperationWithPlan({ calls, planId, stepId, beforeLeaving });
  log.info("EVM burn tx sent", { hash });
  return hash;
}

async function burnOnSolana({ planId, stepId, ...burn }: Burn, context: StepRunContext) {
  const { feePayerAddress, solanaSigner, solanaNetwork } = context;
  if (!solanaSigner) throw new Error("Turnkey signer not ready");
  if (!feePayerAddress) throw new Error("Solana fee payer not configured");
  if (context.isConfigLoading) throw new Error("Fee config loading");
  if (context.isConfigError) throw new Error("Fee config unavailable");
  const owner = ownAddressOn("solana", context);
  if (!owner) throw new Error("No Solana account found");
  const connection = await getSolanaConnection(solanaNetwork);

  const hash = await payStepOnSolana({ planId, stepId }, context, async () => {
    const { transaction, messageAccount } = await buildSolanaDepositForBurnTransaction({
      ...burn,
      connection,
      feePayer: feePayerAddress,
      owner,
    });
    const withFee = await addFeeIfDue(transaction, connection, context);
    withFee.partialSign(messageAccount);
    return {
      transaction: withFee,
      lastValidBlockHeight: withFee.lastValidBlockHeight!,
      createsAccount: messageAccount.publicKey.toBase58(),
    };
  });
  log.info("Solana burn tx sent", { hash });
  return hash;
}

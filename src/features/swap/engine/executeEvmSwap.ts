import type { Address } from "viem";
import type { UserOperationCall } from "@/wallet/evm/smartAccount";
import { buildApprovalData, buildSwapTransaction } from "../evm/service";
import { buildEvmFeeCollectionCall } from "../fees";
import type { EvmQuote, SwapResult } from "./model";
import { confirmationOf, engineLog as log, paymentOf, type SwapOrder } from "./payment";

const unlimited = 2n ** 256n - 1n;

/** Approval, fee and swap are one user operation, so a swap that reverts costs no fee. */
export async function executeEvmSwap(order: SwapOrder<EvmQuote>): Promise<SwapResult> {
  const { quote, feeAmount, needsApproval } = order;
  // Building the swap asks the chain, and the phone may fall asleep meanwhile.
  const confirmedAt = Date.now();
  const { chainId, _raw: raw } = quote;
  const { sellToken, buyToken, sellAmount, slippagePercentage } = raw;
  const userAddress = order.userAddress as Address;
  log.info("Executing EVM swap", { chainId, needsApproval });

  const params = { chainId, sellToken, buyToken, sellAmount, userAddress, slippagePercentage };
  const swap = await buildSwapTransaction(params, raw);
  const calls: UserOperationCall[] = [];
  if (needsApproval) {
    calls.push({ to: sellToken, value: 0n, data: await buildApprovalData(swap.to, unlimited) });
    log.debug("Added approval call");
  }
  const fee = await buildEvmFeeCollectionCall({ chainId, tokenAddress: sellToken, feeAmount });
  if (fee) {
    calls.push({ to: fee.to, value: fee.value, data: fee.data });
    log.debug("Added EVM fee collection call");
  }
  calls.push({ to: swap.to, value: swap.value, data: swap.data });

  const outcome = await order.pay({ ...paymentOf(order), calls, confirmedAt });
  if (outcome.status !== "failed") {
    const userOpHash = outcome.status === "unknown" ? outcome.error.operation : outcome.userOpHash;
    log.info("EVM swap user op sent", { userOpHash });
  }
  const { hash, userOpHash } = confirmationOf(outcome, order);
  log.info("EVM swap confirmed", { hash });
  return { hash, userOpHash, quote, networkType: "EVM", chainId };
}

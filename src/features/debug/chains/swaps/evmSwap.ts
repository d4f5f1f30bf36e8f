import type { Hex } from "viem";
import { logger } from "@/core/logger";
import {
  SwapError,
  SwapErrorCode,
  type EvmSwapParams,
  type EvmSwapQuote,
} from "@/features/swap/evm/model";
import {
  buildApprovalData,
  buildSwapTransaction,
  checkAllowance,
} from "@/features/swap/evm/service";
import type { Pay } from "@/wallet/payments/pay";
import { failureText } from "../../failure";

export const log = logger.child({ module: "useSwapEvm" });

export const EVM_SWAP_FLOW = "debug-evm-swap";

export interface SwapInput {
  params: EvmSwapParams;
  existingQuote?: EvmSwapQuote | undefined;
  /** Without a decision the allowance is read before the swap. */
  needsApproval?: boolean | undefined;
}

export interface SwapExecutionResult {
  hash: string;
  userOpHash: Hex | undefined;
  quote: EvmSwapQuote;
}

/** Approves and swaps in one user operation. Throws `SwapError`, or `OutcomeUnknown` while it may land. */
export async function executeEvmSwap(
  pay: Pay | undefined,
  { params, existingQuote, needsApproval }: SwapInput,
): Promise<SwapExecutionResult> {
  if (!pay) throw new SwapError("Wallet not connected", SwapErrorCode.SWAP_FAILED);
  const confirmedAt = Date.now();
  const { chainId, sellToken, buyToken, sellAmount: amount, userAddress } = params;
  log.info("Executing swap", { chainId, sellToken, buyToken, sellAmount: String(amount) });
  const { to, value, data, quote } = await buildSwapTransaction(params, existingQuote);

  needsApproval ??= !(await checkAllowance(chainId, sellToken, userAddress, to, amount));
  log.info("Approval decided", { needsApproval });
  const calls = [{ to, value, data }];
  if (needsApproval) {
    const approval = await buildApprovalData(to, 2n ** 256n - 1n);
    calls.unshift({ to: sellToken, value: 0n, data: approval });
  }

  const summary = { payee: to, token: sellToken, amount };
  const outcome = await pay({ flow: EVM_SWAP_FLOW, calls, summary, confirmedAt });
  if (outcome.status === "unknown") throw outcome.error;
  if (outcome.status === "failed") {
    const message = `Swap execution failed: ${failureText(outcome.error)}`;
    throw new SwapError(message, SwapErrorCode.SWAP_FAILED, outcome.error);
  }
  const { hash, userOpHash } = outcome;
  log.info("Swap user operation sent", { userOpHash });
  log.info("Swap completed", { hash });
  return { hash, userOpHash, quote };
}

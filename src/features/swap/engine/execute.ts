import { rawMessageOf } from "@/core/api/errors";
import { pollUntilKnown } from "@/wallet/payments/delivery";
import type { Confirmation } from "@/wallet/payments/outcomes";
import { executeEvmSwap } from "./executeEvmSwap";
import { executeSolanaSwap } from "./executeSolanaSwap";
import type { SwapOutcome, SwapResult } from "./model";
import { getEvmSwapOutcome, getSolanaSwapOutcome } from "./outcome";
import { engineLog as log, type SwapOrder } from "./payment";

const outcomeTimeout = 5000;

/** Rejects with the message when the time runs out. The operation itself goes on. */
export function withTimeout<Result>(operation: Promise<Result>, ms: number, message: string) {
  return new Promise<Result>((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(message)), ms);
    void operation.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** Executes a swap on its chain and measures what it moved. */
export async function executeOrder(order: SwapOrder): Promise<SwapResult> {
  const { quote } = order;
  const execution =
    quote.networkType === "SOLANA"
      ? executeSolanaSwap({ ...order, quote })
      : executeEvmSwap({ ...order, quote });
  const result = await execution;
  const outcome = await measure(result, order.userAddress);
  return { ...result, ...outcome };
}

/** The result of an order that landed after `executeOrder` had stopped waiting. Never rejects. */
export async function lateResultOf(
  { quote, userAddress }: SwapOrder,
  { hash, userOpHash }: Confirmation,
): Promise<SwapResult> {
  const { networkType, chainId } = quote;
  const result = { hash, userOpHash, quote, networkType, chainId };
  return { ...result, ...(await measure(result, userAddress)) };
}

/** Never rejects: the swap has happened, whether or not it can be read back. */
async function measure({ hash, quote }: SwapResult, userAddress: string): Promise<SwapOutcome> {
  const { chainId, sellToken, buyToken } = quote;
  const isSolana = quote.networkType === "SOLANA";
  const common = { chainId, userAddress };
  const read = () =>
    isSolana
      ? getSolanaSwapOutcome({ ...common, signature: hash, sellMint: sellToken, buyMint: buyToken })
      : getEvmSwapOutcome({ ...common, txHash: hash, sellToken, buyToken });
  const fail = (error: unknown): SwapOutcome => {
    log.warn(`Failed to compute ${isSolana ? "Solana" : "EVM"} swap outcome`, {
      error: rawMessageOf(error, "Unknown error"),
    });
    return {};
  };
  // The node may not know the transaction yet, although the bundler or another node has confirmed it.
  const reading = pollUntilKnown(
    () =>
      read().then(
        (outcome) => (outcome.actualBuyAmount ? outcome : undefined),
        (error: Error) =>
          error.name === "TransactionReceiptNotFoundError" ? undefined : fail(error),
      ),
    outcomeTimeout,
  );
  return withTimeout(reading, outcomeTimeout, "Timed out computing swap outcome").then(
    (outcome) => outcome ?? {},
    fail,
  );
}

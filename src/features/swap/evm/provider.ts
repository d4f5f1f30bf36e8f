import type { Address, Hex } from "viem";
import { rawMessageOf } from "@/core/api/errors";
import type { Logger } from "@/core/logger";
import { getChainConfig, isEVMChain, type ChainId } from "@/wallet/chains";
import { getPublicClientForChain } from "@/wallet/evm/clients";
import { calculateMinOutputAmount, DEFAULT_SLIPPAGE, priceOf, slippageToBps } from "../rates";
import {
  SwapError,
  SwapErrorCode,
  type EvmSwapParams,
  type EvmSwapQuote,
  type EvmSwapTransaction,
} from "./model";

/*
 * What the Aerodrome and Uniswap V3 providers have in common.
 */

const gasReserve = 50_000n;

export const unsupportedChain = (reason: string, chainId: ChainId) =>
  new SwapError(`${reason}: ${chainId}`, SwapErrorCode.UNSUPPORTED_CHAIN);

export function readClientOf(chainId: ChainId) {
  const chain = getChainConfig(chainId);
  if (!chain || !isEVMChain(chain)) throw unsupportedChain("Invalid EVM chain", chainId);
  return getPublicClientForChain(chainId);
}

/** Passes a `SwapError` on. Any other failure is logged and wrapped in one. */
export async function wrapFailure<Result>(
  log: Logger,
  summary: string,
  work: () => Promise<Result>,
  code = SwapErrorCode.QUOTE_FAILED,
): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    if (error instanceof SwapError) throw error;
    const message = rawMessageOf(error, "Unknown error");
    log.error(summary, { error: message });
    throw new SwapError(`${summary}: ${message}`, code, error);
  }
}

/** The pool with the largest output; the earlier one on a tie. Undefined stands for a missing pool. */
export function bestPool<Pool extends { buyAmount: bigint }>(
  provider: string,
  answers: (Pool | undefined)[],
): Pool {
  const pools = answers.filter((pool) => pool !== undefined);
  if (pools.length === 0) {
    const message = `No ${provider} pools found for this token pair`;
    throw new SwapError(message, SwapErrorCode.INSUFFICIENT_LIQUIDITY);
  }
  return pools.reduce((best, pool) => (pool.buyAmount > best.buyAmount ? pool : best));
}

export const quoteOf = (
  { sellToken, buyToken, sellAmount, slippagePercentage = DEFAULT_SLIPPAGE }: EvmSwapParams,
  pool: Pick<EvmSwapQuote, "buyAmount" | "estimatedGas" | "source" | "route">,
): EvmSwapQuote => ({
  sellToken,
  buyToken,
  sellAmount,
  slippagePercentage,
  minBuyAmount: calculateMinOutputAmount(pool.buyAmount, slippageToBps(slippagePercentage)),
  price: priceOf(sellAmount, pool.buyAmount),
  ...pool,
});

export const transactionOf = (to: Address, data: Hex, quote: EvmSwapQuote): EvmSwapTransaction => ({
  to,
  data,
  value: 0n,
  gas: quote.estimatedGas + gasReserve,
  quote,
});

import { getChainConfig, type ChainId } from "@/wallet/chains";
import type { EvmSwapQuote } from "../evm/model";
import { formatPriceImpact, priceOf } from "../rates";
import type { RaydiumSwapQuote } from "../solana/client";
import { formatAmount } from "./amounts";
import type { EvmQuote, SolanaQuote, SwapQuote } from "./model";

/** Null for a chain that the environment doesn't use. */
export const getNetworkType = (chainId: ChainId) => getChainConfig(chainId)?.networkType ?? null;

export const normalizeEvmQuote = (raw: EvmSwapQuote, chainId: ChainId): EvmQuote => ({
  ...raw,
  networkType: "EVM",
  chainId,
  timestamp: Date.now(),
  _raw: raw,
});

export const normalizeSolanaQuote = (raw: RaydiumSwapQuote, chainId: ChainId): SolanaQuote => ({
  networkType: "SOLANA",
  chainId,
  sellToken: raw.inputMint.toBase58(),
  buyToken: raw.outputMint.toBase58(),
  sellAmount: raw.inputAmount,
  buyAmount: raw.outputAmount,
  minBuyAmount: raw.minOutputAmount,
  estimatedGas: 0n,
  price: priceOf(raw.inputAmount, raw.outputAmount),
  slippagePercentage: raw.slippageBps / 10_000,
  priceImpact: raw.priceImpact,
  source: raw.source,
  route: raw.routes.map(({ poolType }) => poolType).join(" → "),
  timestamp: raw.timestamp,
  _raw: raw,
});

export const formatQuoteForDisplay = (quote: SwapQuote, buyDecimals: number) => ({
  exchangeRate: Number(quote.price).toFixed(8),
  priceImpact: quote.priceImpact === undefined ? "N/A" : formatPriceImpact(quote.priceImpact),
  minReceived: formatAmount(quote.minBuyAmount, buyDecimals),
  route: quote.route || quote.source,
});

import type { Address } from "viem";
import { logger } from "@/core/logger";
import type { ChainId } from "@/wallet/chains";
import { encodeApprove } from "@/wallet/evm/calls";
import { getPublicClientForChain } from "@/wallet/evm/clients";
import { loadEvm } from "@/wallet/libraries";
import { DEFAULT_SLIPPAGE, formatPriceImpact } from "../rates";
import {
  buildAerodromeSwapTransaction,
  getAerodromeQuote,
  getAerodromeRouterAddress,
  isAerodromeAvailable,
} from "./aerodrome";
import { SwapError, SwapErrorCode, type EvmSwapParams, type EvmSwapQuote } from "./model";
import { unsupportedChain, wrapFailure } from "./provider";
import {
  buildUniswapV3SwapTransaction,
  getUniswapV3Quote,
  getUniswapV3RouterAddress,
  isUniswapV3Available,
} from "./uniswapV3";

/*
 * Quotes and builds swaps directly against on-chain routers: Aerodrome on Base, Uniswap V3 on test nets.
 */

const log = logger.child({ module: "evm-swap-service" });

/** Only `defaultSlippage` has an effect. */
export interface SwapServiceConfig {
  defaultSlippage: number;
  gasLimitBuffer: number;
  enabledAggregators: { zeroX: boolean; oneInch: boolean; okx: boolean };
  quoteTimeout: number;
}

let config: SwapServiceConfig = {
  defaultSlippage: DEFAULT_SLIPPAGE,
  gasLimitBuffer: 1.2,
  enabledAggregators: { zeroX: true, oneInch: true, okx: false },
  quoteTimeout: 10_000,
};

export function configureSwapService(changes: Partial<SwapServiceConfig>) {
  config = { ...config, ...changes };
  log.info("Swap service configured", config);
}

export const getSwapServiceConfig = (): SwapServiceConfig => ({
  ...config,
  enabledAggregators: { ...config.enabledAggregators },
});

export const swapKeys = {
  all: ["swap"],
  quotes: () => [...swapKeys.all, "quotes"],
  quote: ({ chainId, sellToken, buyToken, sellAmount }: EvmSwapParams) => [
    ...swapKeys.quotes(),
    chainId,
    sellToken,
    buyToken,
    String(sellAmount),
  ],
  allowances: () => [...swapKeys.all, "allowances"],
  allowance: (chainId: ChainId, token: string, owner: string, spender: string) => [
    ...swapKeys.allowances(),
    chainId,
    token,
    owner,
    spender,
  ],
};

const aerodrome = {
  name: "Aerodrome",
  network: "mainnet",
  isAvailable: isAerodromeAvailable,
  routerOn: getAerodromeRouterAddress,
  quote: getAerodromeQuote,
  build: buildAerodromeSwapTransaction,
};
const uniswapV3 = {
  name: "Uniswap V3",
  network: "testnet",
  isAvailable: isUniswapV3Available,
  routerOn: getUniswapV3RouterAddress,
  quote: getUniswapV3Quote,
  build: buildUniswapV3SwapTransaction,
};

const providerFor = (chainId: ChainId) => (/sepolia|devnet/.test(chainId) ? uniswapV3 : aerodrome);

function requireProvider(chainId: ChainId) {
  const provider = providerFor(chainId);
  if (provider.isAvailable(chainId)) return provider;
  throw unsupportedChain("No swap provider available for chain", chainId);
}

const withSlippage = (params: EvmSwapParams) => ({
  ...params,
  slippagePercentage: params.slippagePercentage ?? config.defaultSlippage,
});

const invalid = (message: string) => new SwapError(message, SwapErrorCode.INVALID_PARAMS);

function checkAmountAndTokens({ sellAmount, sellToken, buyToken }: EvmSwapParams) {
  if (sellAmount <= 0n) throw invalid("Sell amount must be greater than 0");
  if (sellToken.toLowerCase() === buyToken.toLowerCase()) throw invalid("Cannot swap same token");
}

export function validateSwapParams(params: EvmSwapParams) {
  checkAmountAndTokens(params);
  const slippage = params.slippagePercentage ?? 0;
  if (slippage < 0 || slippage > 0.5) throw invalid("Slippage must be between 0% and 50%");
}

export const getSwapQuote = (given: EvmSwapParams) =>
  wrapFailure(log, "Failed to get swap quote", () => {
    const params = withSlippage(given);
    const { chainId, sellToken, buyToken, sellAmount, slippagePercentage: slippage } = params;
    const amount = String(sellAmount);
    log.info("Getting swap quote", { chainId, sellToken, buyToken, amount, slippage });
    checkAmountAndTokens(params);
    const provider = requireProvider(chainId);
    log.debug(`Using ${provider.name} for ${provider.network} quote`);
    return provider.quote(params);
  });

/** Encodes the router call. Without a quote it gets one first. */
export function buildSwapTransaction(params: EvmSwapParams, quote?: EvmSwapQuote) {
  function build() {
    log.info("Building swap transaction", { chainId: params.chainId, hasQuote: Boolean(quote) });
    const provider = requireProvider(params.chainId);
    log.debug(`Building ${provider.name} transaction for ${provider.network}`);
    return provider.build(withSlippage(params), quote);
  }
  return wrapFailure(log, "Failed to build swap transaction", build, SwapErrorCode.SWAP_FAILED);
}

/** The router that needs the allowance. */
export const getSwapSpenderAddress = (chainId: ChainId) => providerFor(chainId).routerOn(chainId);

export const buildApprovalData = encodeApprove;

/** False when the read fails, because approving once more does no harm. */
export async function checkAllowance(
  chainId: ChainId,
  token: Address,
  owner: Address,
  spender: Address,
  required: bigint,
): Promise<boolean> {
  try {
    const [client, { erc20Abi }] = await Promise.all([getPublicClientForChain(chainId), loadEvm()]);
    const allowance = await client.readContract({
      address: token,
      abi: erc20Abi,
      functionName: "allowance",
      args: [owner, spender],
    });
    const sufficient = allowance >= required;
    const amounts = { allowance: String(allowance), required: String(required) };
    log.debug("Allowance checked", { token, owner, spender, ...amounts, sufficient });
    return sufficient;
  } catch (error) {
    log.error("Failed to check allowance", error);
    return false;
  }
}

/** In wei; zero when the gas price can't be read. */
export async function estimateGasCost(chainId: ChainId, gasUnits: bigint): Promise<bigint> {
  try {
    const client = await getPublicClientForChain(chainId);
    return gasUnits * (await client.getGasPrice());
  } catch (error) {
    log.error("Failed to estimate gas cost", error);
    return 0n;
  }
}

/** How far a trade's price lies from the market price, as a fraction. */
export const calculatePriceImpact = (sellAmount: bigint, buyAmount: bigint, marketPrice: number) =>
  Math.abs((Number(buyAmount) / Number(sellAmount) - marketPrice) / marketPrice);

export const formatSwapQuote = (quote: EvmSwapQuote) => ({
  exchangeRate: Number(quote.price).toFixed(6),
  priceImpact: quote.priceImpact ? formatPriceImpact(quote.priceImpact) : "Unknown",
  minReceived: String(quote.minBuyAmount),
  route: quote.route ?? quote.source,
});

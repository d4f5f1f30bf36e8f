import type { Address } from "viem";
import { logger } from "@/core/logger";
import type { ChainId } from "@/wallet/chains";
import { loadEvm } from "@/wallet/libraries";
import type { EvmSwapParams, EvmSwapQuote } from "./model";
import {
  bestPool,
  quoteOf,
  readClientOf,
  transactionOf,
  unsupportedChain,
  wrapFailure,
} from "./provider";

const log = logger.child({ module: "swap-uniswapV3" });

const deployments: Partial<Record<ChainId, { router: Address; quoter: Address }>> = {
  base: {
    router: "0x2626664c2603336E57B271c5C0b26F421741e481",
    quoter: "0x3d4e44Eb1374240CE5F1B871ab261CD16335B76a",
  },
  "base-sepolia": {
    router: "0x94cC0AaC535CCDB3C01d6787D6413C739ae12bc4",
    quoter: "0xC5290058841028F1614F3A6F0F5816cAd0df5E27",
  },
};

export const uniswapV3Signatures = [
  "struct Quote { address tokenIn; address tokenOut; uint256 amountIn; uint24 fee; uint160 sqrtPriceLimitX96; }",
  "function quoteExactInputSingle(Quote params) returns (uint256 amountOut, uint160 sqrtPriceX96After, uint32 initializedTicksCrossed, uint256 gasEstimate)",
  "struct Swap { address tokenIn; address tokenOut; uint24 fee; address recipient; uint256 amountIn; uint256 amountOutMinimum; uint160 sqrtPriceLimitX96; }",
  "function exactInputSingle(Swap params) payable returns (uint256 amountOut)",
] as const;

/** In millionths, and in the order of preference when two pay the same. */
const feeTiers = [3000, 500, 10_000, 100] as const;
const tierPerPercent = 10_000;

export const isUniswapV3Available = (chainId: ChainId) => deployments[chainId] !== undefined;
export const getUniswapV3RouterAddress = (chainId: ChainId) => deployments[chainId]?.router ?? null;

function tierOf({ route }: EvmSwapQuote): number {
  const percent = /\(([\d.]+)%\)/.exec(route ?? "")?.[1];
  return percent ? Math.round(Number(percent) * tierPerPercent) : feeTiers[0];
}

/** Quotes the best of the pair's fee tiers. */
export const getUniswapV3Quote = (params: EvmSwapParams) =>
  wrapFailure(log, "Failed to get Uniswap V3 quote", async () => {
    const { chainId, sellToken: tokenIn, buyToken: tokenOut, sellAmount: amountIn } = params;
    const quoter = deployments[chainId]?.quoter;
    if (!quoter) throw unsupportedChain("Uniswap V3 Quoter not deployed on chain", chainId);
    const [client, { parseAbi }] = await Promise.all([readClientOf(chainId), loadEvm()]);

    const readPool = async (fee: number) => {
      try {
        const { result } = await client.simulateContract({
          address: quoter,
          abi: parseAbi(uniswapV3Signatures),
          functionName: "quoteExactInputSingle",
          args: [{ tokenIn, tokenOut, amountIn, fee, sqrtPriceLimitX96: 0n }],
        });
        return { fee, buyAmount: result[0], estimatedGas: result[3] };
      } catch {
        log.debug(`No pool found for fee tier ${fee}`);
        return undefined;
      }
    };

    const { fee, ...pool } = bestPool("Uniswap V3", await Promise.all(feeTiers.map(readPool)));
    const route = `Uniswap V3 (${fee / tierPerPercent}%)`;
    const quote = quoteOf(params, { ...pool, source: "uniswapV3", route });
    log.info("Uniswap V3 quote received", { fee, output: `${pool.buyAmount}`, price: quote.price });
    return quote;
  });

export const buildUniswapV3SwapTransaction = (params: EvmSwapParams, known?: EvmSwapQuote) =>
  wrapFailure(log, "Failed to build Uniswap V3 swap transaction", async () => {
    const router = getUniswapV3RouterAddress(params.chainId);
    if (!router) throw unsupportedChain("Uniswap V3 Router not deployed on chain", params.chainId);
    const quote = known ?? (await getUniswapV3Quote(params));
    const { encodeFunctionData, parseAbi } = await loadEvm();
    const data = encodeFunctionData({
      abi: parseAbi(uniswapV3Signatures),
      functionName: "exactInputSingle",
      args: [
        {
          tokenIn: params.sellToken,
          tokenOut: params.buyToken,
          fee: tierOf(quote),
          recipient: params.userAddress,
          amountIn: params.sellAmount,
          amountOutMinimum: quote.minBuyAmount,
          sqrtPriceLimitX96: 0n,
        },
      ],
    });
    log.info("Uniswap V3 swap transaction built", { router });
    return transactionOf(router, data, quote);
  });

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

const log = logger.child({ module: "swap-aerodrome" });

const deployments: Partial<Record<ChainId, { router: Address; factory: Address }>> = {
  base: {
    router: "0xcF77a3Ba9A5CA399B7c97c74d54e5b1Beb874E43",
    factory: "0x420DD381b31aEf6683db6B902084cB0FFECe40Da",
  },
};

export const aerodromeSignatures = [
  "struct Route { address from; address to; bool stable; address factory; }",
  "function getAmountsOut(uint256 amountIn, Route[] routes) view returns (uint256[] amounts)",
  "function swapExactTokensForTokens(uint256 amountIn, uint256 amountOutMin, Route[] routes, address to, uint256 deadline) returns (uint256[] amounts)",
] as const;

const estimatedGas = 200_000n;
const deadlineSeconds = 1200n;

export const isAerodromeAvailable = (chainId: ChainId) => deployments[chainId] !== undefined;
export const getAerodromeRouterAddress = (chainId: ChainId) => deployments[chainId]?.router ?? null;

function deploymentOn(chainId: ChainId) {
  const deployment = deployments[chainId];
  if (!deployment) throw unsupportedChain("Aerodrome not deployed on chain", chainId);
  return deployment;
}

/** Quotes the better of the pair's stable and volatile pool. */
export const getAerodromeQuote = (params: EvmSwapParams) =>
  wrapFailure(log, "Failed to get Aerodrome quote", async () => {
    const { chainId, sellToken, buyToken, sellAmount } = params;
    const { router, factory } = deploymentOn(chainId);
    const [client, { parseAbi }] = await Promise.all([readClientOf(chainId), loadEvm()]);

    async function readPool(stable: boolean) {
      const [, buyAmount] = await client
        .readContract({
          address: router,
          abi: parseAbi(aerodromeSignatures),
          functionName: "getAmountsOut",
          args: [sellAmount, [{ from: sellToken, to: buyToken, stable, factory }]],
        })
        .catch((): bigint[] => []);
      return buyAmount ? { buyAmount, poolType: stable ? "stable" : "volatile" } : undefined;
    }

    const pools = await Promise.all([readPool(true), readPool(false)]);
    const { buyAmount, poolType } = bestPool("Aerodrome", pools);
    const route = `Aerodrome (${poolType})`;
    const quote = quoteOf(params, { buyAmount, estimatedGas, source: "aerodrome", route });
    log.info("Aerodrome quote received", { poolType, output: `${buyAmount}`, price: quote.price });
    return quote;
  });

export const buildAerodromeSwapTransaction = (params: EvmSwapParams, known?: EvmSwapQuote) =>
  wrapFailure(log, "Failed to build Aerodrome swap transaction", async () => {
    const { chainId, sellToken, buyToken, sellAmount, userAddress } = params;
    const { router, factory } = deploymentOn(chainId);
    const quote = known ?? (await getAerodromeQuote(params));
    const [client, { encodeFunctionData, parseAbi }] = await Promise.all([
      readClientOf(chainId),
      loadEvm(),
    ]);
    const stable = quote.route?.includes("stable") ?? false;
    const routes = [{ from: sellToken, to: buyToken, stable, factory }];
    // The router compares it with the block's time, and a phone's clock may be slow.
    const deadline = (await client.getBlock()).timestamp + deadlineSeconds;
    const data = encodeFunctionData({
      abi: parseAbi(aerodromeSignatures),
      functionName: "swapExactTokensForTokens",
      args: [sellAmount, quote.minBuyAmount, routes, userAddress, deadline],
    });
    const transaction = transactionOf(router, data, quote);
    log.info("Aerodrome swap transaction built", { router, gas: `${transaction.gas}` });
    return transaction;
  });

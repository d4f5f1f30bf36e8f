import {
  useQueries,
  type QueryClient,
  type QueryFunctionContext,
  type UseQueryResult,
} from "@tanstack/react-query";
import { logger } from "@/core/logger";
import { CryptoIcon, getTokenIcon } from "@/i18n/tokens";
import { useWalletAddresses } from "../addresses";
import type { ChainId, NetworkType } from "../chains";
import { balanceKeys } from "../queryKeys";
import { fetchTokenPrice } from "../tokens/prices";
import { findToken, getTokenRegistry } from "../tokens/registry";
import { networkTypeOf, readHolding, sumOf, withPrice, type PricedHolding } from "./holding";

const log = logger.child({ hook: "useChainAssets" });

export interface ChainAsset extends PricedHolding {
  tokenAddress: string;
  icon: number;
  networkType: NetworkType;
}

async function readAsset(
  client: QueryClient,
  { chainId, symbol, owner }: { chainId: ChainId; symbol: string; owner: string },
): Promise<ChainAsset | null> {
  try {
    const token = findToken(await getTokenRegistry(client, chainId), chainId, { symbol });
    if (!token) return null;
    const tokenAddress = token.address;
    const [holding, price] = await Promise.all([
      readHolding(client, { chainId, tokenAddress, owner }),
      fetchTokenPrice(symbol),
    ]);
    return {
      // "BTC" may be asked for where the token is "cbBTC".
      ...withPrice({ ...holding, symbol }, price),
      tokenAddress,
      icon: getTokenIcon(symbol) ?? CryptoIcon.USDC,
      networkType: networkTypeOf(chainId),
    };
  } catch (error) {
    log.warn(`Failed to fetch ${symbol} balance`, { chainId }, error);
    throw error;
  }
}

function combine(results: UseQueryResult<ChainAsset | null>[]) {
  const tokenList = results.map(({ data }) => data).filter((asset) => asset != null);
  return {
    tokens: Object.fromEntries(tokenList.map((asset) => [asset.symbol, asset])) as Partial<
      Record<string, ChainAsset>
    >,
    tokenList,
    totalBalanceUsd: sumOf(tokenList),
    isLoading: results.some(({ isLoading }) => isLoading),
    refetch: () => Promise.all(results.map(({ refetch }) => refetch())),
  };
}

/**
 * The signed-in user's balances on a chain, keyed by the requested symbols. A token is missing
 * while it loads, or when the chain doesn't list it.
 */
export function useChainAssets(chainId: ChainId, symbols: string[]) {
  const addresses = useWalletAddresses();
  const owner = addresses.getAddressForChain(chainId);
  const assets = useQueries({
    queries: owner
      ? symbols.map((symbol) => ({
          queryKey: balanceKeys.chainAsset(chainId, symbol, owner),
          queryFn: ({ client }: QueryFunctionContext) =>
            readAsset(client, { chainId, symbol, owner }),
          staleTime: 30_000,
          gcTime: 300_000,
        }))
      : [],
    combine,
  });
  return {
    ...assets,
    isLoading: addresses.isLoading || assets.isLoading,
    getToken: (symbol: string) => assets.tokens[symbol] ?? null,
    chainId,
  };
}

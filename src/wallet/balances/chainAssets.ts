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
import { useTokenPrices, type PriceMap } from "../tokens/prices";
import { findToken, getTokenRegistry } from "../tokens/registry";
import { networkTypeOf, readHolding, sumOf, withPrice, type PricedHolding } from "./holding";

const log = logger.child({ hook: "useChainAssets" });

export interface ChainAsset extends PricedHolding {
  tokenAddress: string;
  icon: number;
  networkType: NetworkType;
}

type Listed = Omit<ChainAsset, "priceUsd" | "balanceUsd" | "formattedBalance">;

async function readAsset(
  client: QueryClient,
  { chainId, symbol, owner }: { chainId: ChainId; symbol: string; owner: string },
): Promise<Listed | null> {
  try {
    const registry = await getTokenRegistry(client, chainId);
    const token = findToken(registry, chainId, { symbol });
    if (!token && registry.unreadableStocks?.includes(symbol)) {
      throw new Error(`The list of tokens has a slip in the row of ${symbol}`);
    }
    if (!token) return null;
    const tokenAddress = token.address;
    return {
      ...(await readHolding(client, { chainId, tokenAddress, owner })),
      // "BTC" may be asked for where the token is "cbBTC".
      symbol,
      tokenAddress,
      icon: getTokenIcon(symbol) ?? CryptoIcon.USDC,
      networkType: networkTypeOf(chainId),
    };
  } catch (error) {
    log.warn(`Failed to fetch ${symbol} balance`, { chainId }, error);
    throw error;
  }
}

/** Whether an asset can be counted. What the chain doesn't list, and what nobody holds, needs no price. */
const isCountable = (asset: ChainAsset | null | undefined) =>
  asset !== undefined && (!asset?.balance || asset.balanceUsd !== null);

function combine(
  symbols: string[],
  results: UseQueryResult<Listed | null>[],
  prices: Partial<PriceMap>,
) {
  const assets = results.map(({ data }, i) => data && withPrice(data, prices[symbols[i]!] ?? null));
  const tokenList = assets.filter((asset) => asset != null);
  return {
    tokens: Object.fromEntries(symbols.map((symbol, i) => [symbol, assets[i]])) as Partial<
      Record<string, ChainAsset | null>
    >,
    tokenList,
    /** Undefined while a balance, or the price of a token that the user holds, isn't known. */
    totalBalanceUsd: results.length > 0 && assets.every(isCountable) ? sumOf(tokenList) : undefined,
    isLoading: results.some(({ isLoading }) => isLoading),
    refetch: () => Promise.all(results.map(({ refetch }) => refetch())),
  };
}

/**
 * The signed-in user's balances on a chain, keyed by the requested symbols. A token is undefined until
 * its balance is known, and null when the chain doesn't list it.
 */
export function useChainAssets(chainId: ChainId, symbols: string[]) {
  const addresses = useWalletAddresses();
  const owner = addresses.getAddressForChain(chainId);
  const price = useTokenPrices(symbols);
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
    combine: (results) => combine(symbols, results, price.prices),
  });
  return {
    ...assets,
    isLoading: addresses.isLoading || assets.isLoading || price.isLoading,
    refetch: () => Promise.all([assets.refetch(), price.refetch()]),
    getToken: (symbol: string) => assets.tokens[symbol],
    chainId,
  };
}

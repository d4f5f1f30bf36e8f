import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { logger } from "@/core/logger";
import { pollWhileFailing } from "@/core/queryClient";
import { getDefaultChainId, type ChainId, type NetworkType } from "../chains";
import { balanceKeys } from "../queryKeys";
import { isSolanaAddressFormat } from "../solana/address";
import { fetchTokenPrice } from "../tokens/prices";
import {
  coins,
  NATIVE_TOKEN_ADDRESS,
  networkTypeOf,
  readHolding,
  withPrice,
  type AssetBalance,
} from "./holding";

const log = logger.child({ hook: "useMultiChainBalance" });

function getDefaultChainForType(network: NetworkType): ChainId {
  const chainId = getDefaultChainId();
  if (network === "EVM") return chainId;
  return chainId === "base-sepolia" ? "solana-devnet" : "solana";
}

/**
 * What an address holds of a token, or of a chain's own coin (`NATIVE_TOKEN_ADDRESS`). The token's address
 * tells the chain; a coin without a chain is Ether. `data` is null until the balance is known, and stays
 * as it was when it can't be read again.
 */
export function useMultiChainBalance(
  token: string | null | undefined,
  owner: string | null | undefined,
  {
    chainId = getDefaultChainForType(token && isSolanaAddressFormat(token) ? "SOLANA" : "EVM"),
    fetchPrice = true,
    staleTime = 30_000,
  }: { chainId?: ChainId | undefined; fetchPrice?: boolean; staleTime?: number } = {},
) {
  const { data, isLoading, isError, error, refetch, isRefetching } = useQuery({
    queryKey: balanceKeys.multiChainBalance(chainId, token, owner, fetchPrice),
    async queryFn({ client }): Promise<AssetBalance> {
      if (!token || !owner) throw new Error("Token and user address required");
      const networkType = networkTypeOf(chainId);
      const kind = networkType === "EVM" ? "EVM" : "Solana SPL";
      const what = token === NATIVE_TOKEN_ADDRESS ? `${coins[networkType].symbol} native` : kind;
      log.debug(`Fetching ${what} balance`, { chainId, token, owner });
      const holding = await readHolding(client, { chainId, tokenAddress: token, owner });
      const price = fetchPrice ? await fetchTokenPrice(holding.symbol) : null;
      return { chainId, networkType, tokenAddress: token, ...withPrice(holding, price) };
    },
    enabled: Boolean(token && owner),
    staleTime,
    gcTime: 300_000,
    refetchInterval: pollWhileFailing,
  });
  return { data: data ?? null, isLoading, isError, error, refetch, isRefetching };
}

/** Has balances read again that are in view, and the others when they next are. */
export function useInvalidateMultiChainBalance() {
  const client = useQueryClient();
  return useMemo(() => {
    const invalidate = (...parts: string[]) =>
      client.invalidateQueries({ queryKey: [...balanceKeys.multiChainBalances, ...parts] });
    return {
      invalidateBalance: (chainId: ChainId, token: string, owner: string) =>
        invalidate(chainId, token, owner),
      invalidateBalancesByChain: (chainId: ChainId) => invalidate(chainId),
      invalidateAllBalances: () => invalidate(),
    };
  }, [client]);
}

import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { logger } from "@/core/logger";
import { getDefaultChainId, type ChainId, type NetworkType } from "../chains";
import { balanceKeys } from "../queryKeys";
import { isSolanaAddressFormat } from "../solana/address";
import { useTokenPrices } from "../tokens/prices";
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
 * An address's balance of a token or of the native coin (`NATIVE_TOKEN_ADDRESS`). The chain
 * defaults to the one that the token's address format implies. `data` is undefined until the first
 * read, and keeps its value when a later read fails.
 */
export function useMultiChainBalance(
  token: string | null | undefined,
  owner: string | null | undefined,
  {
    chainId = getDefaultChainForType(token && isSolanaAddressFormat(token) ? "SOLANA" : "EVM"),
    fetchPrice = true,
    staleTime = 30_000,
    refetchInterval = false,
  }: {
    chainId?: ChainId | undefined;
    fetchPrice?: boolean;
    staleTime?: number;
    refetchInterval?: number | false;
  } = {},
) {
  const { data, isLoading, isError, error, refetch, isRefetching } = useQuery({
    queryKey: balanceKeys.multiChainBalance(chainId, token, owner),
    async queryFn({ client }) {
      if (!token || !owner) throw new Error("Token and user address required");
      const networkType = networkTypeOf(chainId);
      const kind = networkType === "EVM" ? "EVM" : "Solana SPL";
      const what = token === NATIVE_TOKEN_ADDRESS ? `${coins[networkType].symbol} native` : kind;
      log.debug(`Fetching ${what} balance`, { chainId, token, owner });
      const holding = await readHolding(client, { chainId, tokenAddress: token, owner });
      return { chainId, networkType, tokenAddress: token, ...holding };
    },
    enabled: Boolean(token && owner),
    staleTime,
    refetchInterval,
    gcTime: 300_000,
  });
  const symbol = (fetchPrice && data?.symbol) || "";
  const { prices } = useTokenPrices([symbol]);
  const asset: AssetBalance | undefined = data && withPrice(data, prices[symbol] ?? null);
  return { data: asset, isLoading, isError, error, refetch, isRefetching };
}

/** Refetches the balances that are on screen, and marks the others stale. */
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

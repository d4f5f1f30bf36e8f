import {
  useQueries,
  useQuery,
  useQueryClient,
  type QueryClient,
  type QueryFunctionContext,
  type UseQueryResult,
} from "@tanstack/react-query";
import { useMemo } from "react";
import type { Address } from "viem";
import { logger } from "@/core/logger";
import { isStableCoin } from "@/i18n/format";
import { getChainConfig, getDefaultChainId } from "../chains";
import { readEvmTokenBalance, readEvmTokenInfo, type TokenInfo } from "../evm/reads";
import { balanceKeys, tokenKeys } from "../queryKeys";
import { fetchSpotPrice, useSpotPrice } from "../tokens/prices";
import { findToken, useTokenSupported } from "../tokens/registry";
import { readHolding, sumOf, withPrice } from "./holding";

/*
 * Tokens of the environment's EVM chain, by their addresses.
 */

const log = logger.child({ module: "evmTokens" });

export interface EvmTokenInfo extends TokenInfo {
  address: string;
  priceUsd: string | null;
}

export interface EvmTokenBalance extends EvmTokenInfo {
  /** In base units. This and the values derived from it are null until it has been read. */
  balance: bigint | null;
  formattedBalance: string | null;
  balanceUsd: string | null;
}

/** Null until the token is known, from the registry or else from its contract. */
export function useEvmTokenInfo(
  address: string | null | undefined,
  chainId = getDefaultChainId(),
): EvmTokenInfo | null {
  const { tokenRegistry, isLoading } = useTokenSupported(chainId);
  const entry = findToken(tokenRegistry, chainId, { address });
  const { data: contract } = useQuery({
    queryKey: tokenKeys.evmInfo(address),
    async queryFn() {
      if (!address) throw new Error("Token address required");
      return readEvmTokenInfo(address as Address);
    },
    enabled:
      Boolean(address) && !isLoading && !entry && getChainConfig(chainId)?.networkType === "EVM",
    staleTime: Infinity,
    gcTime: 3_600_000,
  });
  const info = entry ? { ...entry, name: entry.displaySymbol } : contract;
  const isDollar = isStableCoin(info?.symbol ?? "");
  const { data: price = null } = useSpotPrice(info?.symbol, { enabled: !isDollar });

  if (!address || !info) return null;
  const { symbol, name, decimals } = info;
  return { address, symbol, name, decimals, priceUsd: isDollar ? "1" : price };
}

const times = { staleTime: 30_000, gcTime: 300_000 };

export function useEvmTokenBalance(
  token: string | null | undefined,
  owner: string | null | undefined,
): (EvmTokenBalance & { isRefetching: boolean; refetch: () => Promise<unknown> }) | null {
  const info = useEvmTokenInfo(token);
  const { data, isRefetching, refetch } = useQuery({
    queryKey: balanceKeys.tokenBalance(token, owner),
    async queryFn() {
      if (!token || !owner) throw new Error("Token and user address required");
      log.debug("Fetching token balance", { token, owner });
      return readEvmTokenBalance(token as Address, owner as Address);
    },
    enabled: Boolean(token && owner),
    ...times,
  });
  if (!info) return null;
  const balance =
    data === undefined
      ? { ...info, balance: null, formattedBalance: null, balanceUsd: null }
      : withPrice({ ...info, balance: data }, info.priceUsd);
  return { ...balance, isRefetching, refetch };
}

/** Invalidates single balances, but not the balance lists. */
export function useInvalidateTokenBalance() {
  const client = useQueryClient();
  return useMemo(() => {
    const invalidate = (...parts: string[]) =>
      client.invalidateQueries({ queryKey: [...balanceKeys.tokenBalances, ...parts] });
    return {
      invalidateTokenBalance: (token: string, owner: string) => invalidate(token, owner),
      invalidateAll: () => invalidate(),
    };
  }, [client]);
}

async function readListed(
  client: QueryClient,
  address: string,
  owner: string,
): Promise<EvmTokenBalance> {
  const chainId = getDefaultChainId();
  try {
    const holding = await readHolding(client, { chainId, tokenAddress: address, owner });
    const { symbol } = holding;
    const price = isStableCoin(symbol) ? "1" : await fetchSpotPrice(symbol);
    const record = { address, ...withPrice(holding, price) };
    const { formattedBalance, balanceUsd } = record;
    log.debug("Token balance fetched", { address, symbol, formattedBalance, balanceUsd });
    return record;
  } catch (error) {
    log.error("Error fetching token balance", { address }, error);
    throw error;
  }
}

function combine(results: UseQueryResult<EvmTokenBalance>[]) {
  const data = results.map((result) => result.data).filter((record) => record !== undefined);
  return {
    data,
    isLoading: results.some(({ isLoading }) => isLoading),
    totalBalanceUsd: sumOf(data),
  };
}

/** Leaves out the tokens whose balances are not known. */
export const useEvmTokenBalances = (addresses: string[], owner: string | null | undefined) =>
  useQueries({
    queries: owner
      ? addresses.map((address) => ({
          queryKey: balanceKeys.tokenBalanceFull(address, owner),
          queryFn: ({ client }: QueryFunctionContext) => readListed(client, address, owner),
          enabled: Boolean(address),
          ...times,
        }))
      : [],
    combine,
  });

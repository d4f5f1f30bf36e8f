import { useQuery } from "@tanstack/react-query";
import { logger } from "@/core/logger";
import { CryptoIcon, getTokenIcon } from "@/i18n/tokens";
import type { TokenInfo } from "../evm/reads";
import { getChainIdFromBackendName, type NetworkType } from "../chains";
import { tokenKeys } from "../queryKeys";
import { useTokenPrices } from "../tokens/prices";
import { describeToken, networkTypeOf } from "./holding";

const log = logger.child({ hook: "useMultiChainTokenInfo" });

export interface MultiChainTokenInfo extends TokenInfo {
  tokenAddress: string;
  icon: number;
  priceUsd: string | null;
  networkType: NetworkType;
}

/** Looks a token up by address and backend chain name; undefined until it is known. */
export const useMultiChainTokenInfo = (
  tokenAddress: string | null | undefined,
  backendChainName: string | null | undefined,
) => useMultiChainTokenLookup(tokenAddress, backendChainName).token;

/**
 * The same, plus whether the first lookup is running, so that a screen doesn't wait for a failed
 * one.
 */
export function useMultiChainTokenLookup(
  tokenAddress: string | null | undefined,
  backendChainName: string | null | undefined,
): { token: MultiChainTokenInfo | undefined; isLoading: boolean } {
  const chainId = getChainIdFromBackendName(backendChainName);
  const { data, isLoading } = useQuery({
    queryKey: tokenKeys.multiChainInfo(tokenAddress, backendChainName),
    async queryFn({ client }) {
      if (!tokenAddress || !chainId) throw new Error("Missing required parameters");
      const networkType = networkTypeOf(chainId);
      log.debug("Fetching token info", { tokenAddress, networkType, chainId });
      const info = await describeToken(client, chainId, tokenAddress);
      return {
        ...info,
        tokenAddress,
        icon: getTokenIcon(info.symbol) ?? CryptoIcon.USDC,
        networkType,
      };
    },
    enabled: Boolean(tokenAddress && chainId),
    staleTime: 300_000,
    gcTime: 1_800_000,
  });
  const symbol = data?.symbol ?? "";
  const price = useTokenPrices([symbol]);
  // A token whose price came a moment later would first be shown in tokens, and then in dollars.
  const token = price.isLoading ? undefined : data;
  return {
    token: token && { ...token, priceUsd: price.prices[symbol] ?? null },
    isLoading: isLoading || price.isLoading,
  };
}

import { getChainIdFromBackendName } from "@/wallet/chains";
import { createPriceMap, useSpotPrices, type PriceMap } from "@/wallet/tokens/prices";
import { findToken, useTokenSupported, type TokenRegistry } from "@/wallet/tokens/registry";
import type { ExclusivePrizeTier } from "./model";
import {
  aggregatePrizePool,
  buildNonStableTooltipText,
  formatTokenPoolText,
  namedTokenOf,
  resolvePrizeTier,
  tokenTiers,
  type TokenResolver,
} from "./prizePool";

const createResolver =
  (registry: TokenRegistry | undefined, prices: PriceMap): TokenResolver =>
  (tier) => {
    const { chainType, rewardTokenAddress: address } = tier;
    const chainId = getChainIdFromBackendName(chainType);
    const token =
      namedTokenOf(tier) ??
      (chainId && typeof address === "string" ? findToken(registry, chainId, { address }) : null);
    if (!token) return null;
    const { symbol, displaySymbol, decimals } = token;
    return {
      symbol,
      displaySymbol: displaySymbol || symbol,
      decimals,
      priceUsd: prices[symbol] ?? null,
    };
  };

export function useExclusivePrizePool(prizeTiers: ExclusivePrizeTier[] | null | undefined) {
  const { tokenRegistry, isLoading: isLoadingRegistry } = useTokenSupported();
  const resolveAll = (prices: PriceMap) =>
    (prizeTiers ?? []).map((tier) => resolvePrizeTier(tier, createResolver(tokenRegistry, prices)));

  const unpriced = tokenTiers(resolveAll({}), { isStable: false });
  const symbols = [...new Set(unpriced.map(({ symbol }) => symbol))];
  const prices = useSpotPrices(symbols);
  const summary = aggregatePrizePool(resolveAll(createPriceMap(symbols, prices)));

  return {
    ...summary,
    isLoading: isLoadingRegistry || prices.some(({ isLoading }) => isLoading),
    nonStableTooltipText: buildNonStableTooltipText(summary),
    tokenPoolText: formatTokenPoolText(summary),
  };
}

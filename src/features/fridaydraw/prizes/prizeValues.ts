import { formatCurrency, isStableCoin, plus, tokenToUsdValue, type BaseUnits } from "@/i18n/format";
import { createPriceMap, useSpotPrices, type PriceMap } from "@/wallet/tokens/prices";
import type { FridayDrawPrizeTier, TokenPresentation } from "../model";
import { formatPrizePoolDisplay, tokenGroupsOf, tokenOfTier } from "./prizeTexts";

/** The spot price of every token among the prizes that is not a stablecoin. */
export function usePrizePrices(tiers: FridayDrawPrizeTier[] = []): PriceMap {
  const symbols = tokenGroupsOf(tiers)
    .map(({ symbol }) => symbol)
    .filter((symbol) => !isStableCoin(symbol));
  return createPriceMap(symbols, useSpotPrices(symbols));
}

/** Null when the token has no price. */
export const usdValueOf = (
  amount: BaseUnits,
  { symbol, decimals }: TokenPresentation,
  prices: PriceMap,
) => tokenToUsdValue(amount, decimals, isStableCoin(symbol) ? 1 : (prices[symbol] ?? null));

const wholeDollars = (value: string) => formatCurrency(value, { precision: 0 });

/** The pool in dollars with its tokens below, or only in tokens while one of them has no price. */
export function describePrizePool(tiers: FridayDrawPrizeTier[], prices: PriceMap) {
  const inTokens = formatPrizePoolDisplay(tiers, { tokenOnly: true });
  const groups = tokenGroupsOf(tiers);
  const values = groups.flatMap((group) => usdValueOf(group.totalRaw, group, prices) ?? []);
  if (values.length < groups.length || groups.every(({ symbol }) => isStableCoin(symbol))) {
    return { prizePool: inTokens, prizePoolToken: null };
  }
  return { prizePool: wholeDollars(values.reduce(plus, "0")), prizePoolToken: inTokens };
}

/** One winner's prize in whole dollars, for a priced token that is not a stablecoin. */
export function priceTier(tier: FridayDrawPrizeTier, prices: PriceMap) {
  const token = tokenOfTier(tier);
  if (!token || isStableCoin(token.symbol)) return null;
  const value = usdValueOf(tier.rewardValue, token, prices);
  if (value === null) return null;
  return { dollars: wholeDollars(value), symbol: token.displaySymbol || token.symbol };
}

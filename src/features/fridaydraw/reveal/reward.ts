import { formatCurrency, formatTokenAmount, isStableCoin, tokenToUsdValue } from "@/i18n/format";
import { useMultiChainTokenInfo } from "@/wallet/balances/tokenInfo";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { FridayDrawCampaign, TokenPresentation } from "../model";

export interface RewardToken {
  symbol: string;
  decimals: number;
}

/** The token as results name it. */
export const rewardTokenOf = (token: TokenPresentation | null | undefined): RewardToken => ({
  symbol: token?.presentationSymbol || token?.symbol || "",
  decimals: token?.decimals ?? 6,
});

/** `amount` is "$25.00" for a stablecoin. Another token has "0.01 BTC" and, with a price, its `worth`. */
export function describeReward(
  units: string,
  { symbol, decimals }: RewardToken,
  price: string | null,
) {
  const tokens = formatTokenAmount(units, decimals);
  if (isStableCoin(symbol)) return { isStable: true, amount: formatCurrency(tokens), worth: null };
  const value = tokenToUsdValue(units, decimals, price);
  return {
    isStable: false,
    amount: `${tokens} ${getTokenDisplaySymbol(symbol)}`.trim(),
    worth: value === null ? null : formatCurrency(value),
  };
}

/** A reward names no address, so its token is looked up through the campaign's tier of that symbol. */
export function useRewardPrice(campaign: FridayDrawCampaign | null | undefined, symbol: string) {
  const tier = campaign?.prizeTiers.find(
    ({ tokenPresentation: token }) =>
      token?.presentationSymbol === symbol || token?.symbol === symbol,
  );
  const address = isStableCoin(symbol) ? null : tier?.tokenAddress;
  return useMultiChainTokenInfo(address, campaign?.chainType)?.priceUsd ?? null;
}

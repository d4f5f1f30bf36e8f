import { formatCurrency, formatTokenAmount, isStableCoin, tokenToUsdValue } from "@/i18n/format";
import { useMultiChainTokenInfo } from "@/wallet/balances/tokenInfo";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { TokenPresentation } from "../model";

/** A token as a reply names it, which it may leave out. */
type NamedToken = Pick<TokenPresentation, "symbol" | "presentationSymbol" | "decimals">;

export const rewardSymbolOf = ({ symbol, presentationSymbol }: NamedToken) =>
  presentationSymbol || symbol;

export interface PricedToken {
  symbol: string;
  /** What texts call the token. Without it they derive a name from its symbol. */
  displaySymbol?: string | null | undefined;
  decimals: number;
  /** Null while it is unknown, and for a named stablecoin, which needs none. */
  priceUsd: string | null;
}

/** A prize's token with its price. One that isn't named is looked up, and is null until then. */
export function useRewardToken(
  named: NamedToken | null | undefined,
  tokenAddress: string | null | undefined,
  chainType: string | null | undefined,
): PricedToken | null {
  const needsLookup = !named || !isStableCoin(rewardSymbolOf(named));
  const found = useMultiChainTokenInfo(needsLookup ? tokenAddress : null, chainType);
  const token: NamedToken | undefined = named ?? found;
  if (!token) return null;
  const { decimals } = token;
  return { symbol: rewardSymbolOf(token), decimals, priceUsd: found?.priceUsd ?? null };
}

/**
 * `amount` is "$25.00" for a stablecoin. Another token has "0.01 BTC" and, with a price, its
 * `worth`. Both are null while the token or its amount is unknown.
 */
export function describeReward(units: string, token: PricedToken | null) {
  if (!token || !units) return { isStable: false, amount: null, worth: null };
  const { symbol, displaySymbol, decimals, priceUsd } = token;
  const tokens = formatTokenAmount(units, decimals);
  if (isStableCoin(symbol)) return { isStable: true, amount: formatCurrency(tokens), worth: null };
  const value = tokenToUsdValue(units, decimals, priceUsd);
  return {
    isStable: false,
    amount: `${tokens} ${displaySymbol || getTokenDisplaySymbol(symbol)}`,
    worth: value === null ? null : formatCurrency(value),
  };
}

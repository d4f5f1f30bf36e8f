import { isStableCoin } from "@/i18n/format";
import { getTokenIcon } from "@/i18n/tokens";
import { useMultiChainTokenLookup } from "@/wallet/balances/tokenInfo";
import type { LuckyDrawGroup } from "./model";
import { describePrize, type PrizeDisplay, type PrizeToken } from "./prize";

/** What names a draw's token. A `LuckyDrawGroup` is one. */
export type TokenSource = {
  [Field in "tokenAddress" | "chainType" | "tokenInfo"]?: LuckyDrawGroup[Field] | undefined;
};

/** A draw's token by the wallet's lookup, else by what the draw itself says; null when neither knows it. */
export function usePrizeToken(source: TokenSource | null | undefined) {
  const lookup = useMultiChainTokenLookup(source?.tokenAddress, source?.chainType);
  const known = lookup.token ?? source?.tokenInfo;
  const token: PrizeToken | null = known?.symbol
    ? {
        symbol: known.symbol,
        decimals: known.decimals || 6,
        priceUsd: lookup.token?.priceUsd ?? (isStableCoin(known.symbol) ? "1" : null),
      }
    : null;
  const icon = lookup.token?.icon ?? (token && getTokenIcon(token.symbol)) ?? undefined;
  return { token, icon, isLoading: lookup.isLoading };
}

export interface TokenDisplay extends PrizeDisplay {
  decimals: number;
  priceUsd: string | null;
  tokenIcon: number | undefined;
  /** True until the lookup has ended, with or without an answer. */
  isLoading: boolean;
}

export function useTokenDisplay(
  tokenAddress: string | null | undefined,
  amount: string | null | undefined,
  options?: Omit<TokenSource, "tokenAddress"> | null,
): TokenDisplay {
  const { token, icon, isLoading } = usePrizeToken({ ...options, tokenAddress });
  return {
    ...describePrize(token, amount),
    decimals: token?.decimals ?? 6,
    priceUsd: token?.priceUsd ?? null,
    tokenIcon: icon,
    isLoading,
  };
}

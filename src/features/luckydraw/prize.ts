import {
  formatTokenAmount,
  formatUsdValueOrPlaceholder,
  isStableCoin,
  tokenToUsdValue,
} from "@/i18n/format";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";

/** The token in which a draw pays. */
export interface PrizeToken {
  symbol: string;
  decimals: number;
  priceUsd: string | null;
}

export interface PrizeDisplay {
  /** As people call the token; empty while it is unknown. */
  tokenSymbol: string;
  isStablecoin: boolean;
  /** In whole tokens without trailing zeros; "--" while the token is unknown. */
  formattedAmount: string;
  /** The amount and the symbol: "0.001 BTC". */
  amountWithSymbol: string;
  /** Null without a price. */
  usdValue: string | null;
  formattedUsdValue: string;
  /** How a sentence names the prize: in dollars, or in tokens where there is no price. */
  worth: string;
}

/** A base-unit amount in the words that screens show. Nothing is guessed about an unknown token or price. */
export function describePrize(
  token: PrizeToken | null,
  amount: string | null | undefined,
): PrizeDisplay {
  const units = amount || "0";
  const isStablecoin = token !== null && isStableCoin(token.symbol);
  const tokenSymbol = token ? getTokenDisplaySymbol(token.symbol) : "";
  const formattedAmount = token
    ? formatTokenAmount(units, token.decimals, { precision: isStablecoin ? 2 : token.decimals })
    : "--";
  const amountWithSymbol = `${formattedAmount} ${tokenSymbol}`.trim();
  const usdValue = token && tokenToUsdValue(units, token.decimals, token.priceUsd);
  const formattedUsdValue = formatUsdValueOrPlaceholder(usdValue);
  return {
    tokenSymbol,
    isStablecoin,
    formattedAmount,
    amountWithSymbol,
    usdValue,
    formattedUsdValue,
    worth: usdValue === null ? amountWithSymbol : formattedUsdValue,
  };
}

/** In whole tokens: stablecoins always with cents, other tokens with the decimals that they need. */
export const formatPrizeAmount = (
  amount: string,
  { symbol, decimals }: Pick<PrizeToken, "symbol" | "decimals">,
) =>
  isStableCoin(symbol)
    ? formatTokenAmount(amount, decimals, { precision: 2, trimTrailingZeros: false })
    : formatTokenAmount(amount, decimals);

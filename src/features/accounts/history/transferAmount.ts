import {
  formatTokenAmount,
  formatUsdValueOrPlaceholder,
  isStableCoin,
  tokenToUsdValue,
} from "@/i18n/format";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { TransferView } from "./classification";

export const signOf = (isIncoming: boolean) => (isIncoming ? "+" : "-");

/** "+$25.00". An unknown amount has no sign, which would read as a part of its dashes. */
export const withSign = (isIncoming: boolean, amount: string) =>
  amount === "--" ? amount : signOf(isIncoming) + amount;

/** "0.0015 BTC": at most eight decimals, cut and never rounded up. */
export const formatWithSymbol = (amount: string, token: { symbol: string; decimals: number }) =>
  `${formatTokenAmount(amount, token.decimals, { precision: 8 })} ${getTokenDisplaySymbol(token.symbol)}`;

/** A stablecoin reads as dollars; any other token as itself, with its dollar value on a second line. */
export function formatTransferAmount(amount: string, token: TransferView["token"]) {
  if (!token) return { main: "--", sub: null };
  const dollars = formatUsdValueOrPlaceholder(
    tokenToUsdValue(amount, token.decimals, token.priceUsd),
  );
  return isStableCoin(token.symbol)
    ? { main: dollars, sub: null }
    : { main: formatWithSymbol(amount, token), sub: `≈ ${dollars}` };
}

import { isBtcToken } from "@/i18n/tokens";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { getStockConfig } from "@/wallet/tokens/stocks";

/** An asset's name with its ticker, e.g. "Bitcoin (BTC)". USDC is just "USDC". */
export function getAssetDisplayName(tokenSymbol: string): string {
  const symbol = getTokenDisplaySymbol(tokenSymbol);
  if (isBtcToken(tokenSymbol)) return `Bitcoin (${symbol})`;
  const stock = getStockConfig(tokenSymbol);
  return stock ? `${stock.name} (${stock.ticker})` : symbol;
}

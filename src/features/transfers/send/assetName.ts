import { isBtcToken } from "@/i18n/tokens";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { getStockConfig } from "@/wallet/tokens/stocks";

/** An asset by its name and what it trades as: "Bitcoin (BTC)". Dollars are just "USDC". */
export function getAssetDisplayName(tokenSymbol: string): string {
  const symbol = getTokenDisplaySymbol(tokenSymbol);
  if (isBtcToken(tokenSymbol)) return `Bitcoin (${symbol})`;
  const stock = getStockConfig(tokenSymbol);
  return stock ? `${stock.name} (${stock.ticker})` : symbol;
}

import { getTokenIcon } from "@/i18n/tokens";
import { STOCK_CONFIGS } from "@/wallet/tokens/stocks";

/** The picture of the token or stock that an amount such as "+0.5 NVDA" ends with. */
export function tokenBadgeOf(amountDisplay: string) {
  const symbol = /\b[a-z][a-z\d]{1,9}$/i.exec(amountDisplay)?.[0].toUpperCase();
  if (!symbol) return null;
  const stock = STOCK_CONFIGS.find(({ ticker }) => ticker.toUpperCase() === symbol);
  return getTokenIcon(symbol) ?? (stock ? getTokenIcon(stock.symbol) : null);
}

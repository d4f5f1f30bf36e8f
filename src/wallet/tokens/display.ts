import { logger } from "@/core/logger";
import { round, times, toBigNumber, type Decimal } from "@/i18n/format";
import { isBtcToken } from "@/i18n/tokens";
import { getStockTicker } from "./stocks";

/** A token's display symbol: "BTC" for cbBTC, "NVDA" for NVDAX. */
export function getTokenDisplaySymbol<Text extends string | null | undefined>(symbol: Text) {
  if (!symbol) return symbol;
  return isBtcToken(symbol) ? "BTC" : (getStockTicker(symbol) ?? symbol);
}

/** An amount of base units as "$1.50 in USDC". */
export function formatTokenDisplayValue(
  amount: string,
  decimals = 6,
  symbol = "USDC",
  price: Decimal = 1,
): string {
  let value = "0.00";
  try {
    value = round(times(toBigNumber(BigInt(amount)).shiftedBy(-decimals), price));
  } catch (error) {
    logger.error("Error formatting token display value:", error);
  }
  return `$${value} in ${symbol}`;
}

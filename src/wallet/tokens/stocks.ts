import { CryptoIcon, getTokenDetailLink, getTokenDisplayNameKey } from "@/i18n/tokens";
import { getSolanaChainId, type ChainId } from "../chains";

/** A stock that can be held as a token on Solana. The registry knows the token's address and decimals. */
export interface StockConfig {
  id: string;
  /** The token's symbol: "NVDAX". */
  symbol: string;
  /** The stock's ticker: "NVDA". */
  ticker: string;
  name: string;
  icon: number;
  chainId: ChainId;
  /** The issuer's page about the token. */
  infoLink: string | null;
}

const stock = (symbol: "NVDAX" | "GLDX" | "TSLAX" | "SPYX", ticker: string, name: string) => ({
  id: symbol,
  symbol,
  ticker,
  name,
  icon: CryptoIcon[symbol],
  chainId: getSolanaChainId(),
  infoLink: getTokenDetailLink(symbol),
});

export const STOCK_CONFIGS: StockConfig[] = [
  stock("NVDAX", "NVDA", "Nvidia"),
  stock("GLDX", "GLD", "Gold"),
  stock("TSLAX", "TSLA", "Tesla"),
  stock("SPYX", "SP500", "S&P 500"),
];

export const getStockConfig = (symbol: string) =>
  STOCK_CONFIGS.find((known) => known.symbol === symbol.toUpperCase());
export const isStockSymbol = (symbol: string) => Boolean(getStockConfig(symbol));
export const getStockTicker = (symbol: string) => getStockConfig(symbol)?.ticker;
export const getStockSymbols = () => STOCK_CONFIGS.map(({ symbol }) => symbol);

/** A text key, or the name itself for a stock that no text names. */
export function getStockDisplayName({ ticker, name }: StockConfig) {
  const known = STOCK_CONFIGS.find((other) => other.ticker === ticker);
  return (known && getTokenDisplayNameKey(known.symbol)) ?? name;
}

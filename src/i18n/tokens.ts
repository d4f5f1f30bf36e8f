import bitcoin from "../../assets/tokens/bitcoin.svg";
import crypto from "../../assets/tokens/crypto.svg";
import gold from "../../assets/tokens/gold.svg";
import nvidia from "../../assets/tokens/nvidia.svg";
import sp500 from "../../assets/tokens/sp500.svg";
import tesla from "../../assets/tokens/tesla.svg";
import usdc from "../../assets/tokens/usdc.svg";
import { i18n, type TextKey } from "./i18n";
import { type TokenSymbol } from "./tokenSymbols";

export { TOKEN_SYMBOLS, TokenSymbol } from "./tokenSymbols";

export const CryptoIcon = {
  BTC: bitcoin,
  CBBTC: bitcoin,
  USDC: usdc,
  SOL: crypto,
  NVDAX: nvidia,
  TSLAX: tesla,
  SPYX: sp500,
  GLDX: gold,
  AMZNX: crypto,
} satisfies Record<TokenSymbol, number>;

const names: Partial<Record<TokenSymbol, TextKey>> = {
  BTC: "tokens.bitcoin",
  NVDAX: "tokens.nvidia",
  TSLAX: "tokens.tesla",
  SPYX: "tokens.sp500",
  GLDX: "tokens.gold",
};

/** The issuers' own pages about their tokens. */
const pages: Record<TokenSymbol, string | undefined> = {
  BTC: process.env.EXPO_PUBLIC_TOKEN_PAGE_CBBTC,
  CBBTC: process.env.EXPO_PUBLIC_TOKEN_PAGE_CBBTC,
  USDC: process.env.EXPO_PUBLIC_TOKEN_PAGE_USDC,
  SOL: process.env.EXPO_PUBLIC_TOKEN_PAGE_SOL,
  NVDAX: process.env.EXPO_PUBLIC_TOKEN_PAGE_NVDAX,
  TSLAX: process.env.EXPO_PUBLIC_TOKEN_PAGE_TSLAX,
  SPYX: process.env.EXPO_PUBLIC_TOKEN_PAGE_SPYX,
  GLDX: process.env.EXPO_PUBLIC_TOKEN_PAGE_GLDX,
  AMZNX: process.env.EXPO_PUBLIC_TOKEN_PAGE_AMZNX,
};

/** Symbols come in any case: "cbBTC", "NVDAx". */
const find = <Value>(table: Partial<Record<string, Value>>, symbol: string) =>
  table[symbol.toUpperCase()];

export const getTokenIcon = (symbol: string) => find(CryptoIcon, symbol) ?? null;
export const getTokenDetailLink = (symbol: string) => find(pages, symbol) || null;
export const getTokenDisplayNameKey = (symbol: string) => find(names, symbol);

export function getTokenDisplayName(symbol: string, fallback: string) {
  const key = getTokenDisplayNameKey(symbol);
  return key ? i18n.t(key, fallback) : fallback;
}

export const isBtcToken = (symbol: string) => ["BTC", "CBBTC"].includes(symbol.toUpperCase());

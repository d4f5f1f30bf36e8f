/**
 * This module is separate from the token images, so that plain Node code can name a token without
 * loading them.
 */
export const TokenSymbol = Object.freeze({
  BTC: "BTC",
  CBBTC: "CBBTC",
  USDC: "USDC",
  SOL: "SOL",
  NVDAX: "NVDAX",
  TSLAX: "TSLAX",
  SPYX: "SPYX",
  GLDX: "GLDX",
  AMZNX: "AMZNX",
});

export type TokenSymbol = keyof typeof TokenSymbol;

export const TOKEN_SYMBOLS = Object.values(TokenSymbol);

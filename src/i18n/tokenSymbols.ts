/** Apart from the tokens' pictures, so that plain rules can name a token without loading them. */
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

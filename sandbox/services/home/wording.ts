/** The backend writes the texts of notifications and status entries itself, in English. */

export const drawNames = {
  LUCKY_DRAW: "Lucky Draw",
  FRIDAY_DRAW: "Friday Drop",
  EXCLUSIVE_DRAW: "Exclusive Lucky Draw",
};

/** Base units of USDC as "1,250.00", cut to cents. */
export function usdcAmount(units: bigint) {
  const cents = units / 10_000n;
  return `${(cents / 100n).toLocaleString("en-US")}.${String(cents % 100n).padStart(2, "0")}`;
}

export const dollars = (units: bigint) => `$${usdcAmount(units)}`;

export const tokenName = (symbol: string) => (symbol.toUpperCase() === "CBBTC" ? "BTC" : symbol);

export const tokens = (amount: string, symbol: string) => `${amount} ${tokenName(symbol)}`;

/** A fraction: 0.5 %. */
export const DEFAULT_SLIPPAGE = 0.005;

export const slippageToBps = (fraction: number) => Math.round(fraction * 10_000);

/** The least that a swap may pay out, rounded down. */
export const calculateMinOutputAmount = (amountOut: bigint, slippageBps: number) =>
  (amountOut * BigInt(10_000 - slippageBps)) / 10_000n;

/** Bought base units per sold base unit. It is only shown, so a floating-point quotient will do. */
export const priceOf = (sellAmount: bigint, buyAmount: bigint) =>
  sellAmount === 0n ? "0" : String(Number(buyAmount) / Number(sellAmount));

export const formatPriceImpact = (fraction: number) => `${(fraction * 100).toFixed(2)}%`;

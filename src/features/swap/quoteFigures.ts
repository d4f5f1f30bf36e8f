/** What a quote says on either chain. Amounts are in base units. */
export interface QuoteFigures {
  /** What goes into the pool, without the swap fee. */
  sellAmount: bigint;
  buyAmount: bigint;
  minBuyAmount: bigint;
  estimatedGas: bigint;
  /** Bought base units per sold base unit. */
  price: string;
  /** A fraction: 0.005 is 0.5 %. */
  slippagePercentage: number;
  /** A fraction. The providers on Base report none. */
  priceImpact?: number | undefined;
}

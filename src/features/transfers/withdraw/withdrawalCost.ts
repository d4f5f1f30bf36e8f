import { formatTokenAmount, lt, max, minus, times } from "@/i18n/format";
import type { FeePayment } from "@/wallet/solana/feePayment";

interface WithdrawnAmount {
  /** In whole tokens. */
  amount: string;
  tokenSymbol: string;
  /** Of one whole token; absent while nobody knows it. */
  tokenPriceUsd?: string | undefined;
}

/** In dollars: less is not worth opening an account for. */
const leastWithNewAccount = 1;

/**
 * What a withdrawal costs that has to open an account for its token first, and what is left of it. The fee is
 * taken out of the withdrawn tokens; undefined where none is due.
 */
export function withdrawalCost(
  { amount, tokenSymbol, tokenPriceUsd }: WithdrawnAmount,
  fee: FeePayment | null | undefined,
) {
  if (!fee?.needed) return undefined;
  const isUsdc = tokenSymbol.toUpperCase() === "USDC";
  const price = isUsdc ? "1" : tokenPriceUsd;
  const received = max(minus(amount, formatTokenAmount(fee.amount, fee.token.decimals)), 0);
  return {
    feeUsd: fee.amountUsd,
    /** In whole tokens. */
    received,
    /** Said only where the tokens are no dollars themselves. */
    receivedUsd: price && !isUsdc ? times(received, price) : undefined,
    isTooLow: price !== undefined && lt(times(amount, price), leastWithNewAccount),
  };
}

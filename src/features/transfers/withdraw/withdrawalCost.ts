import { formatTokenAmount, lt, max, minus, times } from "@/i18n/format";
import type { FeePayment } from "@/wallet/solana/feePayment";

interface WithdrawnAmount {
  /** In whole tokens. */
  amount: string;
  tokenSymbol: string;
  /** The price of one token; absent while it is unknown. */
  tokenPriceUsd?: string | undefined;
}

/** The minimum in dollars when the withdrawal has to create a token account. */
const minimumWithNewAccount = 1;

/**
 * The fee of a withdrawal that creates a token account, and what the recipient gets after it.
 * Undefined when no fee is due.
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
    /** Only for tokens other than USDC. */
    receivedUsd: price && !isUsdc ? times(received, price) : undefined,
    isTooLow: price !== undefined && lt(times(amount, price), minimumWithNewAccount),
  };
}

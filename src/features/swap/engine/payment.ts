import { logger } from "@/core/logger";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay } from "@/wallet/payments/pay";
import { UnifiedSwapError, UnifiedSwapErrorCode, type SwapQuote } from "./model";

export const engineLog = logger.child({ hook: "useSwap" });

export const SWAP_FLOW = "swap";
const confirmationTimeout = 15_000;

/** Everything that an execution uses. It is fixed when the user confirms, and follows no later quote. */
export interface SwapOrder<Quote extends SwapQuote = SwapQuote> {
  quote: Quote;
  /** The swap fee, in base units of the sold token. */
  feeAmount: bigint;
  userAddress: string;
  /** EVM only. */
  needsApproval?: boolean | undefined;
  /** Names the swap in the notice and the toast while its outcome is unknown. */
  label?: string | undefined;
  pay: Pay;
}

export const paymentOf = ({ quote, feeAmount, label }: SwapOrder) => ({
  flow: SWAP_FLOW,
  label,
  timeout: confirmationTimeout,
  // With the router as payee, equal amounts spent on two different stocks would count as a repeat.
  summary: { payee: quote.buyToken, token: quote.sellToken, amount: quote.sellAmount + feeAmount },
});

/** Throws unless the payment is confirmed. An open one carries `OutcomeUnknown` as its `details`. */
export function confirmationOf(outcome: PaymentOutcome) {
  if (outcome.status === "confirmed") return outcome;
  if (outcome.status === "failed") throw outcome.error;
  throw new UnifiedSwapError(
    "Swap timed out waiting for confirmation",
    UnifiedSwapErrorCode.EXECUTION_FAILED,
    outcome.error,
  );
}

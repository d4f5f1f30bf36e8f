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

/** The swap has left the device and may still land. Its `details` are the wallet's `OutcomeUnknown`. */
export class SwapUnconfirmed extends UnifiedSwapError {
  constructor(
    readonly outcome: Extract<PaymentOutcome, { status: "unknown" }>,
    /** With the quote that was sent. */
    readonly order: SwapOrder,
  ) {
    const message = "Swap timed out waiting for confirmation";
    super(message, UnifiedSwapErrorCode.EXECUTION_FAILED, outcome.error);
  }
}

/** Throws unless the order's payment is confirmed. */
export function confirmationOf(outcome: PaymentOutcome, order: SwapOrder) {
  if (outcome.status === "confirmed") return outcome;
  throw outcome.status === "failed" ? outcome.error : new SwapUnconfirmed(outcome, order);
}

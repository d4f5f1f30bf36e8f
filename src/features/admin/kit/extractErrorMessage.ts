import { scrubText } from "@/core/scrub";
import { PaymentFailed } from "@/wallet/payments/outcomes";

function describe(error: unknown, fallback: string): string {
  if (error instanceof PaymentFailed && error.cause instanceof Error)
    return describe(error.cause, fallback);
  if (!(error instanceof Error)) return String(error);
  const { shortMessage, details } = error as { shortMessage?: string; details?: unknown };
  const { reason } = (error.cause ?? {}) as { reason?: string };
  if (shortMessage) return reason ? `${shortMessage}: ${reason}` : shortMessage;
  return (typeof details === "string" && details) || error.message || fallback;
}

/** The technical text of a failed transfer, for staff. An RPC error's URL loses its access key. */
export const extractErrorMessage = (error: unknown, fallback = "Payout failed") =>
  error ? scrubText(describe(error, fallback)) : "Unknown error";

import type { Confirmation, PaymentOutcome } from "@/wallet/payments/outcomes";

/** What the tools say, in place of a failure, when a payment ends with `OutcomeUnknown`. */
export const NOT_CONFIRMED = "Sent, but not confirmed yet";

/** Throws `PaymentFailed` or `OutcomeUnknown` unless the payment was confirmed. */
export function confirmed(outcome: PaymentOutcome): Confirmation {
  if (outcome.status !== "confirmed") throw outcome.error;
  return outcome;
}

import { OutcomeUnknown, type PaymentOutcome } from "@/wallet/payments/outcomes";

/** How a processing screen passes an outcome to its result screen. */
export interface OutcomeParams {
  /** Empty while no explorer could show the transaction. */
  txHash?: string;
  /** The journal entry of a payment whose outcome is unknown; absent for a confirmed one. */
  openFlow?: string;
  openId?: string;
}

export function paramsOfOutcome(outcome: Exclude<PaymentOutcome, { status: "failed" }>) {
  if (outcome.status === "confirmed") return { txHash: outcome.hash };
  const { accepted, hash, payment } = outcome;
  return { txHash: (accepted && hash) || "", openFlow: payment.flow, openId: payment.id };
}

export function outcomeOfParams({
  txHash: hash = "",
  openFlow: flow = "",
  openId: id,
}: OutcomeParams): PaymentOutcome {
  if (!id) return { status: "confirmed", hash };
  const accepted = hash !== "";
  const error = new OutcomeUnknown({ accepted });
  return { status: "unknown", payment: { flow, id }, accepted, hash, error };
}

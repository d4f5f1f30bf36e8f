import { useAtomValue } from "jotai";
import { useEffect, useMemo, useState } from "react";
import { store } from "@/core/store";
import { openPaymentsAtom, type OpenPayment } from "./follower";
import { findPayment, onJournalChange, paymentKey } from "./journal";
import { outcomeOfResult, type PaymentOutcome } from "./outcomes";
import type { PaymentId } from "./paymentId";
import { isRunning } from "./payOnce";
import { markDisplayed, paymentResultsAtom } from "./settlement";

/** The signed-in user's payments of one flow whose result is not known yet. */
export const useOpenPayments = (flow: string): OpenPayment[] =>
  useAtomValue(openPaymentsAtom, { store }).filter((payment) => payment.flow === flow);

/**
 * Turns an "unknown" outcome into "confirmed" or "failed" as soon as the chain tells. The caller is
 * expected to show it, so the follower's toast is held back while the caller is mounted.
 */
export function useFollowedOutcome(outcome: PaymentOutcome): PaymentOutcome;
export function useFollowedOutcome(outcome: PaymentOutcome | undefined): PaymentOutcome | undefined;
export function useFollowedOutcome(outcome: PaymentOutcome | undefined) {
  const key = outcome?.status === "unknown" ? paymentKey(outcome.payment) : undefined;
  const results = useAtomValue(paymentResultsAtom, { store });
  const result = key === undefined ? undefined : results[key];
  useEffect(() => (key === undefined ? undefined : markDisplayed(key)), [key]);
  return useMemo(() => result && outcomeOfResult(result), [result]) ?? outcome;
}

/**
 * True once nobody follows the payment any more: it ended before a restart, or the follower has
 * given up on it. A screen that kept saying "We're checking" would then say so for ever.
 */
export function useIsForgotten(payment: PaymentId | undefined): boolean {
  const { flow = "", id } = payment ?? {};
  const [forgottenId, setForgottenId] = useState<string>();
  useEffect(() => {
    if (id === undefined) return undefined;
    const check = () =>
      void findPayment({ flow, id }).then(
        (entry) => setForgottenId(entry || isRunning({ flow, id }) ? undefined : id),
        () => {},
      );
    check();
    return onJournalChange(check);
  }, [flow, id]);
  return id !== undefined && id === forgottenId;
}

/** True for a user operation that is long overdue: sending it again reuses its nonce and is safe. */
export const isSafeToRepeat = ({ isOverdue, isUnnamed, trace }: OpenPayment) =>
  isOverdue && isUnnamed === true && "operations" in trace;

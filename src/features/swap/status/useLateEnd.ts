import { useEffect, useState } from "react";
import { toast } from "@/ui/toast/toast";
import { createHandOver } from "@/wallet/payments/handOver";
import { useFollowedOutcome } from "@/wallet/payments/openPayments";
import { lateResultOf } from "../engine/execute";
import type { SwapResult } from "../engine/model";
import type { SwapUnconfirmed } from "../engine/payment";
import { successTexts, type FailureParams, type SuccessParams } from "./outcomeTexts";

/** What the form gives the "Not confirmed yet" page, so that it can show either end of the swap. */
export const unconfirmedSwap = createHandOver<{
  swap: SwapUnconfirmed;
  successOf: (result: SwapResult) => SuccessParams;
  failureOf: (error: unknown) => FailureParams;
  refillForm: () => void;
}>();

/** How the swap that was handed over has ended. Both are undefined while it may still land. */
export function useLateEnd() {
  const followed = unconfirmedSwap.useTaken();
  const outcome = useFollowedOutcome(followed?.swap.outcome);
  const [success, setSuccess] = useState<SuccessParams>();

  useEffect(() => {
    if (outcome?.status === "failed") followed?.refillForm();
    if (!followed || outcome?.status !== "confirmed") return undefined;
    let isShown = true;
    void lateResultOf(followed.swap.order, outcome).then((result) => {
      const params = followed.successOf(result);
      if (isShown) return setSuccess(params);
      // The page was closed while the amounts were read, and it had held the wallet's toast back.
      const { title, text } = successTexts(params);
      toast.success(title, text);
    });
    return () => {
      isShown = false;
    };
  }, [followed, outcome]);

  const failure = outcome?.status === "failed" ? followed?.failureOf(outcome.error) : undefined;
  return { success, failure };
}

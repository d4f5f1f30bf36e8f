import { useQueryClient } from "@tanstack/react-query";
import { useCallback, useEffect, useRef, useState } from "react";
import { store } from "@/core/store";
import { useFollowedOutcome } from "@/wallet/payments/openPayments";
import { usePayment } from "@/wallet/payments/usePayment";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import type { AmbassadorRewardLedger } from "../creators/model";
import { ambassadorAdminKeys, useConfirmPayout, useCreatePayout } from "../creators/queries";
import { reviewPayouts, type PayoutLine } from "./reviewPayouts";
import { getPayoutChainId, PAYOUT_TOKEN_SYMBOL, type PayoutStep } from "./rules";
import { isPayingAtom, runPayout, type PayoutResult } from "./runPayout";

export type PayoutState =
  { status: "confirm" } | { status: "running"; step: PayoutStep } | PayoutResult;

/**
 * The state of one confirmation sheet. `lines` is undefined until the open payouts have been read, and
 * empty when nothing is owed any more.
 */
export function usePayoutRun(ledgers: AmbassadorRewardLedger[]) {
  const chainId = getPayoutChainId();
  const { pay, isReady } = usePayment(chainId);
  const { tokenRegistry } = useTokenSupported(chainId);
  const client = useQueryClient();
  const create = useCreatePayout();
  const { mutateAsync: confirmPayout } = useConfirmPayout();
  const [lines, setLines] = useState<PayoutLine[]>();
  const [state, setState] = useState<PayoutState>({ status: "confirm" });

  const review = useCallback(
    () =>
      reviewPayouts(ledgers, confirmPayout).then(
        (reviewed) => {
          setLines(reviewed);
          setState({ status: reviewed.length > 0 ? "confirm" : "done" });
        },
        (error: unknown) => setState({ status: "error", step: "creating", error, remaining: [] }),
      ),
    [ledgers, confirmPayout],
  );
  useEffect(() => void review(), [review]);

  async function start() {
    if (!lines) return review();
    if (store.get(isPayingAtom) || state.status === "done") return;
    const result = await runPayout({
      lines: "remaining" in state ? state.remaining : lines,
      token: findToken(tokenRegistry, chainId, { symbol: PAYOUT_TOKEN_SYMBOL }),
      pay,
      createPayout: create.mutateAsync,
      confirmPayout,
      onStep: (step) => setState({ status: "running", step }),
    });
    setState(result);
    // When a colleague has paid, the list below the sheet still offers to pay again.
    if (result.status === "error") {
      void client.invalidateQueries({ queryKey: ambassadorAdminKeys.all });
    }
  }

  // A transfer that is confirmed late still has to be reported to the backend.
  const late = useFollowedOutcome(state.status === "unknown" ? state.outcome : undefined);
  const latestStart = useRef(start);
  useEffect(() => void (latestStart.current = start));
  useEffect(() => {
    if (late?.status === "confirmed") void latestStart.current();
  }, [late?.status]);

  const shown: PayoutState =
    state.status === "unknown" && late?.status === "failed"
      ? { status: "error", step: "transferring", error: late.error, remaining: state.remaining }
      : state;

  return { state: shown, lines, isReady: isReady && lines !== undefined, start };
}

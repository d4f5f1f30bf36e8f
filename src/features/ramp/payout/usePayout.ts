import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import { abortAfter } from "@/core/async";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import type { OfframpLink } from "@/shell/links/offrampLink";
import { useFollowedOutcome } from "@/wallet/payments/openPayments";
import {
  onramperKeys,
  useInvalidateOnramperQueries,
  usePatchOfframpDetails,
} from "../intents/queries";
import { onramperService } from "../intents/service";
import type { SaleTransfer } from "./checks";
import { payOut, recordTransfer, type PayoutContext, type PayoutResult } from "./payOut";
import { usePayoutWallet } from "./usePayoutWallet";

/** Long enough for three retries. The user can't leave the screen in the meantime. */
const READ_TIMEOUT_MS = 15_000;

export type PayoutState =
  | { status: "validating" }
  | { status: "reviewing"; transfer: SaleTransfer; confirm: () => void }
  | { status: "transferring" }
  | PayoutResult;

/** Runs the payout of a link once, and tells how far it has come. */
export function usePayout(link: OfframpLink): PayoutState {
  const [state, setState] = useState<PayoutState>({ status: "validating" });
  const { wallet, isLoading } = usePayoutWallet(link);
  const { guard } = useBiometricGuard();
  const { mutateAsync: patch } = usePatchOfframpDetails();
  const invalidate = useInvalidateOnramperQueries();
  const client = useQueryClient();
  const patchDetails: PayoutContext["patchDetails"] = (id, details) => patch({ id, details });

  // An unanswered review must end with its screen, or it would block the sale's next payout.
  const screen = useRef({ isOpen: true, decline() {} });
  useEffect(() => {
    const { current } = screen;
    current.isOpen = true;
    return () => {
      current.isOpen = false;
      current.decline();
    };
  }, []);

  const review = (transfer: SaleTransfer) =>
    new Promise<boolean>((resolve) => {
      if (!screen.current.isOpen) return resolve(false);
      screen.current.decline = () => resolve(false);
      let isConfirmed = false;
      const confirm = () => {
        if (!isConfirmed) setState({ status: "validating" });
        isConfirmed = true;
        resolve(true);
      };
      setState({ status: "reviewing", transfer, confirm });
    });

  const readIntent = (id: string) =>
    abortAfter(READ_TIMEOUT_MS, () =>
      client.fetchQuery({
        queryKey: onramperKeys.intent(id),
        queryFn: () => onramperService.getIntent(id),
        staleTime: 0,
      }),
    );

  const hasStarted = useRef(false);
  useEffect(() => {
    if (isLoading || hasStarted.current) return;
    hasStarted.current = true;
    void payOut(link, {
      wallet,
      readIntent,
      patchDetails,
      review,
      guard: () => guard("transaction_confirm"),
      onTransferring: () => setState({ status: "transferring" }),
    }).then((result) => {
      setState(result);
      invalidate();
    });
  });

  const followed = useFollowedOutcome(state.status === "unknown" ? state : undefined);
  const hasRecorded = useRef(false);
  useEffect(() => {
    if (followed?.status !== "confirmed" || !link.partnerContext || hasRecorded.current) return;
    hasRecorded.current = true;
    void recordTransfer(link.partnerContext, followed.hash, { patchDetails }).then(invalidate);
  });

  return followed?.status === "confirmed" ? { status: "sent" } : (followed ?? state);
}

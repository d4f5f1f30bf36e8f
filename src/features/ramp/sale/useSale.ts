import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import { isAnswer } from "@/core/api/errors";
import { abortAfter, sleep } from "@/core/async";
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
import { paySale, resendSale, type SaleContext, type SaleResult } from "./paySale";
import { useSaleWallet } from "./useSaleWallet";
import { useOpenSale } from "./useUnsentSale";

/** The user can't leave the screen in the meantime. */
const READ_TIMEOUT_MS = 30_000;
const READ_AGAIN_MS = 2000;

export type SaleState =
  | { status: "validating" }
  | { status: "reviewing"; transfer: SaleTransfer; confirm: () => void }
  | { status: "transferring" }
  /** Unknown, and the network has not seen it for minutes. */
  | { status: "overdue"; resend: () => Promise<void> }
  | { status: "unverified"; retry: () => void }
  | Exclude<SaleResult, { status: "unverified" }>;

/** Pays the sale of a link once, and tells how far it has come. */
export function useSale(link: OfframpLink): SaleState {
  const [state, setState] = useState<SaleState>({ status: "validating" });
  const [attempt, setAttempt] = useState(1);
  const { wallet, isLoading } = useSaleWallet(link, attempt);
  const { guard } = useBiometricGuard();
  const { mutateAsync: patch } = usePatchOfframpDetails();
  const invalidate = useInvalidateOnramperQueries();
  const client = useQueryClient();
  const patchDetails: SaleContext["patchDetails"] = (id, details) => patch({ id, details });

  // An unanswered review must end with its screen, or it would block the sale's next payment.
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
      const confirm = () => {
        setState({ status: "validating" });
        resolve(true);
      };
      setState({ status: "reviewing", transfer, confirm });
    });

  const readIntent = (id: string) =>
    abortAfter(READ_TIMEOUT_MS, async (signal) => {
      const read = () =>
        client.fetchQuery({
          queryKey: onramperKeys.intent(id),
          queryFn: () => onramperService.getIntent(id),
          staleTime: 0,
          retry: false,
        });
      for (;;) {
        try {
          return await read();
        } catch (error) {
          // Without a wallet the user has already waited, and nothing can be paid.
          if (signal.aborted || isAnswer(error) || !wallet) throw error;
          await sleep(READ_AGAIN_MS);
        }
      }
    });

  function retry() {
    setState({ status: "validating" });
    setAttempt(attempt + 1);
  }

  const started = useRef(0);
  useEffect(() => {
    if (isLoading || started.current === attempt) return;
    started.current = attempt;
    void paySale(link, {
      wallet,
      readIntent,
      patchDetails,
      review,
      onTransferring: () => setState({ status: "transferring" }),
    }).then((result) => {
      setState(result.status === "unverified" ? { ...result, retry } : result);
      invalidate();
    });
  });

  const followed = useFollowedOutcome(state.status === "unknown" ? state : undefined);
  const openSale = useOpenSale(link.partnerContext);
  if (followed?.status === "unknown" && openSale === "overdue") {
    return { status: "overdue", resend: () => resendSale(link, { wallet, readIntent, guard }) };
  }
  // `SaleReporter` tells the backend of a late success.
  return followed?.status === "confirmed" ? { status: "sent" } : (followed ?? state);
}

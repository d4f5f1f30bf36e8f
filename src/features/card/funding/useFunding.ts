import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { haptic } from "@/core/haptics";
import { signedInUserId } from "@/core/session/tokenManager";
import { formatCurrency, handleAmountInputChange } from "@/i18n/format";
import { i18n } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { useIsMounted } from "@/ui/useIsMounted";
import { useAnnounceWork } from "@/ui/waitingPage";
import { getDefaultChainId } from "@/wallet/chains";
import { getErrorMessage } from "@/wallet/errorMessages";
import { usePayment } from "@/wallet/payments/usePayment";
import { cardOperationKeys } from "../data/queries";
import { cardTransactionKeys } from "../transactions/queries";
import { collateralToken } from "./queries";
import { shortHash } from "./rules";
import { useLoadingModal } from "./useLoadingModal";
import type { PreparedPayment } from "./withdrawal";

const tokenSymbol = collateralToken.symbol;

const directions = {
  "top-up": {
    maxDecimals: 6,
    screen: "CardTopUp",
    failureEvent: "card_topup_failed",
    action: "topUp",
    failed: () => i18n.t("spend.card.topUp.failed"),
    succeeded: () => i18n.t("spend.card.topUp.success"),
    moved: (amount: string) => `${amount} ${tokenSymbol} transferred`,
  },
  withdraw: {
    maxDecimals: 2,
    screen: "CardWithdraw",
    failureEvent: "card_withdraw_failed",
    action: "withdraw",
    failed: () => "Withdrawal failed",
    succeeded: () => "Withdrawal successful",
    moved: (amount: string) => `$${amount} withdrawn`,
  },
} as const;

export type Direction = keyof typeof directions;

/** The amount of a top-up or a withdrawal, and what the user sees from the confirmation to its end. */
export function useFunding(direction: Direction) {
  const { maxDecimals, screen, failureEvent, action, failed, succeeded, moved } =
    directions[direction];
  const client = useQueryClient();
  const modal = useLoadingModal();
  const announceWork = useAnnounceWork();
  const { pay, prepare, isReady } = usePayment(getDefaultChainId());
  const [amount, setAmount] = useState("");
  const form = `/card/${direction}` as const;

  // A session that ends in the middle takes the form and the modal away; nothing may reopen them.
  const isMounted = useIsMounted();

  function fail(error: unknown) {
    haptic.error();
    if (isMounted()) modal.hide(form);
    const errorMessage = error instanceof Error ? error.message : String(error);
    void analyticsService.logError(failureEvent, { screen, amount, tokenSymbol, errorMessage });
    toast.error(failed(), getErrorMessage(error, "Transaction failed"));
  }

  /** `prepare` sends nothing, so whatever it throws is a plain failure. */
  async function send(prepare: () => Promise<PreparedPayment>) {
    const sending = prepareAndPay(prepare);
    announceWork(sending);
    modal.show({ preset: direction });
    await sending;
  }

  async function prepareAndPay(prepare: () => Promise<PreparedPayment>) {
    // A late result may be announced on any screen, so it must name its payment.
    const label = `${i18n.t(`spend.card.spendCard.${action}`)} ${formatCurrency(amount)}`;
    const user = signedInUserId();
    const outcome = await prepare().then(
      async ({ onUnconfirmed, ...payment }) => {
        // A sign-out or an opened link takes the form away. Nothing shows then that a withdrawal waits, and its user
        // may have made it again.
        if (!isMounted()) {
          return { status: "failed" as const, error: i18n.t("p2pTransfer.refused.tooLate") };
        }
        const end = await pay({ ...payment, label });
        if (end.status !== "confirmed") onUnconfirmed?.();
        return end;
      },
      (error: unknown) => ({ status: "failed" as const, error }),
    );
    // After a sign-out the toast would tell the amount to whoever holds the phone.
    if (signedInUserId() !== user) return;

    // Only a proven failure leaves the amount in the field: anything else would be sent twice.
    if (outcome.status === "failed") fail(outcome.error);
    else setAmount("");

    if (outcome.status === "confirmed") {
      const txHash = outcome.hash;
      toast.success(succeeded(), `${moved(amount)} - Tx: ${shortHash(txHash)}`);
      const params = { amount, txHash, tokenSymbol };
      if (isMounted()) modal.replace({ pathname: `${form}/success`, params }, form);
    } else if (outcome.status === "unknown") {
      if (isMounted()) modal.hide(form);
      toast.info(i18n.t("p2pTransfer.checking.title"), i18n.t("p2pTransfer.checking.description"));
    }

    // `pay` has refreshed the wallet's own balances.
    void client.invalidateQueries({ queryKey: cardOperationKeys.balances() });
    void client.invalidateQueries({ queryKey: cardTransactionKeys.lists() });
  }

  return {
    amount,
    onChangeAmount: (text: string) => setAmount(handleAmountInputChange(text, { maxDecimals })),
    isReady,
    prepare,
    send,
  };
}

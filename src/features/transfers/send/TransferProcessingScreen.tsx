import { Redirect, useRouter } from "expo-router";
import { haptic } from "@/core/haptics";
import { logger } from "@/core/logger";
import { truncateAddress } from "@/core/text";
import { useTranslation } from "@/i18n/i18n";
import { useHeldScreen } from "@/shell/useHeldScreen";
import { toast } from "@/ui/toast/toast";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { ConfirmedTooLongAgo } from "@/wallet/payments/outcomes";
import { ProcessingView } from "@/ui/money/ProcessingView";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { paramsOfOutcome } from "../outcomeParams";
import { useTransferOnOpen, type TransferOutcome } from "../useTransferOnOpen";
import { confirmedSend, tokensFor, type ConfirmedSend } from "./confirmedSend";
import { SendingIllustration } from "./SendingIllustration";

const log = logger.child({ screen: "TransferProcessing" });

/** Pays the confirmed send once. Opened without one, e.g. by URL, it redirects to the form. */
export function TransferProcessingScreen() {
  const send = confirmedSend.useTaken();
  return send ? <Processing send={send} /> : <Redirect href="/account/send" />;
}

function Processing({ send }: { send: ConfirmedSend }) {
  const { t } = useTranslation();
  const router = useRouter();
  const whenInFront = useWhenInFront();
  const { amount, recipientAddress, username, chainId, networkName, tokenSymbol } = send;
  const tokenAmount = tokensFor(amount, tokenSymbol, send.tokenPrice);
  const payee = username.startsWith("@") ? username : truncateAddress(username, { prefix: 6 });
  // Who closes this page can send something else meanwhile, so the toasts must then name their transfer.
  const label = `$${amount} ${getTokenDisplaySymbol(tokenSymbol)} → ${payee}`;
  useHeldScreen();

  function finish(outcome: TransferOutcome) {
    if (outcome.status === "failed" || outcome.status === "cancelled") {
      const isInFront = whenInFront(router.back);
      if (outcome.status === "cancelled") return;
      const { error } = outcome;
      log.error("P2P transfer failed", error);
      haptic.error();
      // Whoever comes back hours later must not wonder whether it has just been sent.
      const reason = error instanceof ConfirmedTooLongAgo && error.message;
      const lines = [!isInFront && label, reason].filter(Boolean);
      toast.error(t("p2pTransfer.processing.failed"), lines.join("\n"));
      return;
    }
    const result = paramsOfOutcome(outcome);
    log.info("P2P transfer completed", { status: outcome.status, ...result });
    const params = { amount, username, chainId, networkName, tokenSymbol, ...result };
    const isInFront = whenInFront(() =>
      router.replace({ pathname: "/account/send/success", params }),
    );
    if (isInFront) return;
    // A user who has left would take silence for a failure and send the money again.
    if (outcome.status === "confirmed") toast.success(t("p2pTransfer.success.title"), label);
    else toast.info(t("p2pTransfer.checking.title"), label);
  }
  useTransferOnOpen(
    { flow: "send", chainId, toAddress: recipientAddress, tokenSymbol, tokenAmount, label },
    send.emptyForm,
    finish,
  );

  return (
    <ProcessingView
      illustration={<SendingIllustration username={/^@(.+)/.exec(username)?.[1]} />}
      title={t("p2pTransfer.processing.title")}
      text={t("p2pTransfer.processing.description", {
        token: getTokenDisplaySymbol(tokenSymbol),
        username,
      })}
      onClose={() => router.back()}
    />
  );
}

import { Redirect, useRouter } from "expo-router";
import { haptic } from "@/core/haptics";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { useHeldScreen } from "@/shell/useHeldScreen";
import { toast } from "@/ui/toast/toast";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { ProcessingView } from "@/ui/money/ProcessingView";
import { usePayment, type PaymentEnd } from "../useTransferOnOpen";
import { confirmedSend, tokensFor, type ConfirmedSend } from "./confirmedSend";
import { SendingIllustration } from "./SendingIllustration";

const log = logger.child({ screen: "TransferProcessing" });

/** Pays what was confirmed, once. Opened in any other way it has nothing to pay. */
export function TransferProcessingScreen() {
  const send = confirmedSend.useTaken();
  return send ? <Processing send={send} /> : <Redirect href="/account/send" />;
}

function Processing({ send }: { send: ConfirmedSend }) {
  const { t } = useTranslation();
  const router = useRouter();
  const { amount, recipientAddress, username, chainId, networkName, tokenSymbol } = send;
  const tokenAmount = tokensFor(amount, tokenSymbol, send.tokenPrice);
  useHeldScreen();

  function finish(end: PaymentEnd, isShown: () => boolean) {
    if (end.type === "failed") {
      log.error("P2P transfer failed", end.error);
      haptic.error();
      toast.error(t("p2pTransfer.processing.failed"));
    }
    if (end.type === "sent") {
      const { txHash, isAccepted } = end;
      log.info("P2P transfer completed", { txHash, isAccepted });
      if (!isShown()) {
        // Whoever has left would take the silence for a failure, and send the money again.
        if (isAccepted) toast.success(t("p2pTransfer.success.title"));
        else toast.info(t("p2pTransfer.checking.title"));
        return;
      }
      router.replace({
        pathname: "/account/send/success",
        params: {
          amount,
          username,
          txHash,
          chainId,
          networkName,
          tokenSymbol,
          ...(!isAccepted && { isChecking: "true" }),
        },
      });
    } else if (isShown()) {
      router.back();
    }
  }
  usePayment({ chainId, toAddress: recipientAddress, tokenSymbol, tokenAmount }, finish);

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

import { useRouter } from "expo-router";
import { useEffect } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { rawMessageOf } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { truncateAddress } from "@/core/text";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { useHeldScreen } from "@/shell/useHeldScreen";
import { SpinnerTwoCircles } from "@/ui/icons/spinnerTwoCircles";
import { Spinner } from "@/ui/Spinner";
import { toast } from "@/ui/toast/toast";
import { isSolanaChainId } from "@/wallet/chains";
import { getErrorMessage } from "@/wallet/errorMessages";
import { ProcessingView } from "@/ui/money/ProcessingView";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { paramsOfOutcome } from "../outcomeParams";
import { useTransferOnOpen, type TransferOutcome } from "../useTransferOnOpen";
import { confirmedWithdrawal, type ConfirmedWithdrawal } from "./confirmedWithdrawal";

const log = logger.child({ screen: "WithdrawalProcessing" });

/** Milliseconds between a failure and going back. */
const goBackDelay = 1000;

/** Pays the confirmed withdrawal once. Opened without one, e.g. by URL, it shows an error. */
export function WithdrawalProcessingScreen() {
  const withdrawal = confirmedWithdrawal.useTaken();
  return withdrawal ? <Processing withdrawal={withdrawal} /> : <NothingToPay />;
}

function Processing({ withdrawal }: { withdrawal: ConfirmedWithdrawal }) {
  const { t } = useTranslation();
  const router = useRouter();
  const whenInFront = useWhenInFront();
  const { chainId, tokenSymbol, amount, walletAddress } = withdrawal;
  const networkType = isSolanaChainId(chainId) ? "SOLANA" : "EVM";

  function finish(outcome: TransferOutcome) {
    if (outcome.status === "cancelled") {
      whenInFront(router.back);
      return;
    }
    if (outcome.status === "failed") {
      const { error } = outcome;
      log.error("Withdrawal failed", error);
      analyticsService.logError("withdrawal_failed", {
        screen: "WithdrawalProcessing",
        amount,
        tokenSymbol,
        networkType,
        chainId,
        walletAddress: `${walletAddress.slice(0, 10)}...`,
        errorMessage: rawMessageOf(error, String(error)),
      });
      toast.error("Transaction Failed", getErrorMessage(error, "Failed to process withdrawal"));
      setTimeout(() => whenInFront(router.back), goBackDelay);
      return;
    }
    const result = paramsOfOutcome(outcome);
    log.info("Transfer completed", { status: outcome.status, ...result });
    const params = {
      amount,
      walletAddress,
      token: tokenSymbol,
      networkType,
      chainId,
      ...result,
    };
    const isInFront = whenInFront(() =>
      router.replace({ pathname: "/account/withdrawal-success", params }),
    );
    if (outcome.status === "confirmed") {
      toast.success("Your withdrawal is pending.", "We'll notify you as soon as it's ready.");
    } else if (!isInFront) {
      // A user who has left would take silence for a failure.
      toast.info(t("p2pTransfer.checking.title"));
    }
  }
  const label = `${amount} ${tokenSymbol} → ${truncateAddress(walletAddress, { prefix: 6 })}`;
  const { isStarted } = useTransferOnOpen(
    {
      flow: "withdraw",
      chainId,
      toAddress: walletAddress,
      tokenSymbol,
      tokenAmount: amount,
      label,
    },
    withdrawal.emptyForm,
    finish,
  );
  // A wallet that never gets ready must not lock anybody in.
  useHeldScreen(isStarted);

  return (
    <ProcessingView
      illustration={<Spinner iconComponent={SpinnerTwoCircles} size={64} />}
      title={t("withdraw.withdrawTitle")}
      text={t("withdraw.withdrawDesc")}
    />
  );
}

function NothingToPay() {
  const router = useRouter();
  useEffect(() => {
    log.error("Missing withdrawal parameters");
    systemAlert("Error", "Missing withdrawal parameters");
    if (router.canGoBack()) router.back();
    else router.replace("/account/account-detail");
  }, [router]);
  return null;
}

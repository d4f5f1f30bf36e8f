import { useRoute } from "expo-router";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { getDefaultChainId, getSolanaChainId, type ChainId } from "@/wallet/chains";
import { ResultView } from "@/wallet/payments/ResultView";

const log = logger.child({ screen: "WithdrawalSuccess" });

interface Params {
  /** Empty while no explorer could show the transaction. */
  txHash?: string;
  chainId?: ChainId;
  networkType?: string;
  /** "true" while nobody knows whether the payment has reached the chain. */
  isChecking?: string;
}

export function WithdrawalSuccessScreen() {
  const { t } = useTranslation();
  const {
    txHash = "",
    networkType,
    chainId = networkType === "SOLANA" ? getSolanaChainId() : getDefaultChainId(),
    isChecking,
  } = (useRoute().params ?? {}) as Params;
  // The last line speaks of the link that leads to the transaction.
  const [text = "", tracking = ""] = t("withdrawToWallet.success.description").split("\n");
  return (
    <ResultView
      title={t("withdrawToWallet.success.title")}
      text={txHash ? `${text}\n${tracking}` : text}
      trackStatus={t("withdrawToWallet.success.trackStatus")}
      isAccepted={isChecking !== "true"}
      txHash={txHash}
      chainId={chainId}
      log={log}
    />
  );
}

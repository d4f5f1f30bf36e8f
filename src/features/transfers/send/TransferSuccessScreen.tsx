import { useRoute } from "expo-router";
import { useHapticOnMount } from "@/core/haptics";
import { logger } from "@/core/logger";
import { isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { getDefaultChainId, type ChainId } from "@/wallet/chains";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { ResultView } from "@/wallet/payments/ResultView";

const log = logger.child({ screen: "TransferSuccess" });

interface Params {
  amount?: string;
  username?: string;
  /** Empty while no explorer could show the transaction. */
  txHash?: string;
  chainId?: ChainId;
  networkName?: string;
  tokenSymbol?: string;
  /** "true" while nobody knows whether the payment has reached the chain. */
  isChecking?: string;
}

export function TransferSuccessScreen() {
  const { t } = useTranslation();
  const {
    amount = "0",
    username = "",
    txHash = "",
    chainId = getDefaultChainId(),
    networkName = "Base",
    tokenSymbol = "USDC",
    isChecking,
  } = (useRoute().params ?? {}) as Params;
  useHapticOnMount("success", txHash !== "" && isPositive(amount));
  return (
    <ResultView
      title={t("p2pTransfer.success.title")}
      text={t("p2pTransfer.success.description", {
        amount,
        token: getTokenDisplaySymbol(tokenSymbol),
        username,
        network: networkName,
      })}
      trackStatus={t("p2pTransfer.success.trackStatus")}
      isAccepted={isChecking !== "true"}
      txHash={txHash}
      chainId={chainId}
      log={log}
    />
  );
}

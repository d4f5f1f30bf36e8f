import { useHapticOnMount } from "@/core/haptics";
import { isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { getDefaultChainId, type ChainId } from "@/wallet/chains";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { ResultView } from "@/wallet/payments/ResultView";
import { outcomeOfParams, type OutcomeParams } from "../outcomeParams";

interface Params extends OutcomeParams {
  amount?: string;
  username?: string;
  chainId?: ChainId;
  networkName?: string;
  tokenSymbol?: string;
}

export function TransferSuccessScreen() {
  const { t } = useTranslation();
  const {
    amount = "0",
    username = "",
    chainId = getDefaultChainId(),
    networkName = "Base",
    tokenSymbol = "USDC",
    ...result
  } = useRouteParams<Params>();
  useHapticOnMount("success", !!result.txHash && !result.openId && isPositive(amount));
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
      outcome={outcomeOfParams(result)}
      chainId={chainId}
    />
  );
}

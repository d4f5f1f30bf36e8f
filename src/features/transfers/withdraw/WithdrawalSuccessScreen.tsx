import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { getDefaultChainId, getSolanaChainId, type ChainId } from "@/wallet/chains";
import { ResultView } from "@/wallet/payments/ResultView";
import { outcomeOfParams, type OutcomeParams } from "../outcomeParams";

interface Params extends OutcomeParams {
  chainId?: ChainId;
  networkType?: string;
}

export function WithdrawalSuccessScreen() {
  const { t } = useTranslation();
  const {
    networkType,
    chainId = networkType === "SOLANA" ? getSolanaChainId() : getDefaultChainId(),
    ...result
  } = useRouteParams<Params>();
  return (
    <ResultView
      title={t("withdrawToWallet.success.title")}
      text={t("withdrawToWallet.success.description")}
      trackStatus={t("withdrawToWallet.success.trackStatus")}
      outcome={outcomeOfParams(result)}
      chainId={chainId}
    />
  );
}

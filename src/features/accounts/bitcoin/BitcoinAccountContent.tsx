import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { CryptoIcon } from "@/i18n/tokens";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getDefaultChainId } from "@/wallet/chains";
import { AccountSummary } from "../AccountSummary";
import { useHeldToken } from "../history/historyFilter";
import { WalletHistoryList } from "../history/WalletHistoryList";
import { useShowTokenDetailSheet } from "../TokenDetailSheet";
import { useTradeActions } from "../useTradeActions";

export function BitcoinAccountContent() {
  const { t } = useTranslation("accountDetail");
  const { btc, refetch } = usePortfolio();
  const token = useHeldToken(getDefaultChainId(), "BTC");
  const showTokenDetail = useShowTokenDetailSheet();
  const actions = useTradeActions({
    symbol: "BTC",
    chainId: getDefaultChainId(),
    sendOption: "btc-base",
  });
  return (
    <WalletHistoryList
      tokens={[token]}
      refetchBalances={refetch}
      header={
        <AccountSummary
          chip={{ icon: CryptoIcon.BTC, symbol: "BTC" }}
          label={t("availableBtc")}
          onInfoPress={() => showTokenDetail("BTC", token.data?.token)}
          balance={btc?.formattedBalance ?? "--"}
          unit="BTC"
          note={`≈ ${formatUsdValueOrPlaceholder(btc?.balanceUsd)}`}
          actions={actions}
        />
      }
    />
  );
}

import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { CryptoIcon } from "@/i18n/tokens";
import { useWalletAddresses } from "@/wallet/addresses";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getDefaultChainId } from "@/wallet/chains";
import { AccountSummary } from "../AccountSummary";
import { WalletHistoryList } from "../history/WalletHistoryList";
import { useShowTokenDetailSheet } from "../TokenDetailSheet";
import { useTradeActions } from "../useTradeActions";

export function BitcoinAccountContent() {
  const { t } = useTranslation("accountDetail");
  const { btc, refetch } = usePortfolio();
  const { evmAddress } = useWalletAddresses();
  const showTokenDetail = useShowTokenDetailSheet();
  const actions = useTradeActions({
    symbol: "BTC",
    chainId: getDefaultChainId(),
    sendOption: "btc-base",
  });
  return (
    <WalletHistoryList
      filter={{
        walletAddress: evmAddress?.toLowerCase(),
        tokenAddresses: btc ? [btc.tokenAddress.toLowerCase()] : [],
        enabled: Boolean(evmAddress && btc),
      }}
      refetchBalances={refetch}
      header={
        <AccountSummary
          chip={{ icon: CryptoIcon.BTC, symbol: "BTC" }}
          label={t("availableBtc")}
          onInfoPress={() => btc && showTokenDetail("BTC", btc.tokenAddress)}
          balance={btc?.formattedBalance ?? "--"}
          unit="BTC"
          note={`≈ ${formatUsdValueOrPlaceholder(btc?.balanceUsd)}`}
          actions={actions}
        />
      }
    />
  );
}

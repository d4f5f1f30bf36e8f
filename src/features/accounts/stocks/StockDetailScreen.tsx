import { logger } from "@/core/logger";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { Search } from "@/ui/icons/search";
import { MoreButton } from "@/ui/MoreButton";
import { useRouteParams } from "@/ui/useRouteParams";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import { getStockConfig, type StockConfig } from "@/wallet/tokens/stocks";
import { useShowAccountActionsSheet } from "../AccountActionsSheet";
import { AccountFrame } from "../AccountFrame";
import { AccountSummary } from "../AccountSummary";
import { useHeldToken } from "../history/historyFilter";
import { WalletHistoryList } from "../history/WalletHistoryList";
import { useShowTokenDetailSheet } from "../TokenDetailSheet";
import { useTradeActions } from "../useTradeActions";

const log = logger.child({ screen: "StockDetail" });

export function StockDetailScreen() {
  const { t } = useTranslation("accountDetail");
  const { symbol, chainId } = useRouteParams();
  const stockConfig = symbol ? getStockConfig(symbol) : undefined;
  log.debug("Stock detail screen", { symbol, chainId, stockConfig });

  if (stockConfig) return <StockDetail stock={stockConfig} />;
  return (
    <AccountFrame>
      <EmptyState icon={Search} title={t("stockNotFound")} message={t("stockNotFoundDesc")} />
    </AccountFrame>
  );
}

/** A stock lies on one chain only, so its configuration says which, whatever the route carried. */
function StockDetail({ stock: { symbol, chainId, name, ticker, icon } }: { stock: StockConfig }) {
  const { t } = useTranslation("accountDetail");
  const token = useHeldToken(chainId, symbol);
  const { getToken, refetch } = useChainAssets(chainId, [symbol]);
  const holding = getToken(symbol);
  const showActions = useShowAccountActionsSheet();
  const showTokenDetail = useShowTokenDetailSheet();
  const sendOption = `${symbol.toLowerCase()}-solana`;
  const actions = useTradeActions({ symbol, chainId, sendOption });
  return (
    <AccountFrame
      title={name}
      actions={<MoreButton onPress={() => showActions(chainId, symbol)} />}
    >
      <WalletHistoryList
        tokens={[token]}
        refetchBalances={refetch}
        header={
          <AccountSummary
            chip={{ icon, symbol: ticker }}
            label={t("availableStock", { stock: name })}
            onInfoPress={() => showTokenDetail(symbol, token.data?.token, chainId)}
            balance={holding?.formattedBalance ?? "--"}
            unit={ticker}
            note={`≈ ${formatUsdValueOrPlaceholder(holding?.balanceUsd)}`}
            actions={actions}
          />
        }
      />
    </AccountFrame>
  );
}

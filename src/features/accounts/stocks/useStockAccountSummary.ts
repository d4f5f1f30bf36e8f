import { useMemo } from "react";
import { gt } from "@/i18n/format";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import { getSolanaChainId } from "@/wallet/chains";
import { getStockSymbols, STOCK_CONFIGS, type StockConfig } from "@/wallet/tokens/stocks";

/** The three figures are undefined until the balance is read; the last two are null without a price. */
export interface StockListItem extends StockConfig {
  formattedBalance: string | undefined;
  balanceUsd: string | null | undefined;
  priceUsd: string | null | undefined;
  hasBalance: boolean;
}

export interface StockAccountSummary {
  stockList: StockListItem[];
  /** Undefined while a balance, or the price of a stock that the user holds, isn't known. */
  totalBalanceUsd: string | undefined;
  hasAnyBalance: boolean;
  isLoading: boolean;
  refetch: () => Promise<unknown>;
}

export function useStockAccountSummary(): StockAccountSummary {
  const { tokens, totalBalanceUsd, isLoading, refetch } = useChainAssets(
    getSolanaChainId(),
    getStockSymbols(),
  );
  const stockList = useMemo(
    () =>
      STOCK_CONFIGS.map((stock) => {
        const { formattedBalance, balanceUsd, priceUsd } = tokens[stock.symbol] ?? {};
        const hasBalance = gt(formattedBalance ?? 0, 0);
        return { ...stock, formattedBalance, balanceUsd, priceUsd, hasBalance };
      }),
    [tokens],
  );
  const hasAnyBalance = stockList.some(({ hasBalance }) => hasBalance);
  return { stockList, totalBalanceUsd, hasAnyBalance, isLoading, refetch };
}

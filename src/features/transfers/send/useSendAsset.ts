import { useState } from "react";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getAvailableEVMChains, getAvailableSolanaChains, getSolanaChainId } from "@/wallet/chains";
import { getStockSymbols } from "@/wallet/tokens/stocks";
import type { UsdcBalances } from "../bridge/bridgeInfo";
import { buildLuckyDrawTokenOptions } from "../tokens/tokenOptions";

const stocks = getStockSymbols();

/** The selected asset, which also decides the chain. "USD" uses the chain with the larger balance. */
export function useSendAsset(
  { baseBalanceUsd, solanaBalanceUsd }: UsdcBalances,
  defaultToken?: string,
) {
  const { btc } = usePortfolio();
  const onSolana = useChainAssets(getSolanaChainId(), stocks);
  const options = buildLuckyDrawTokenOptions({
    hasEVM: getAvailableEVMChains().length > 0,
    hasSolana: getAvailableSolanaChains().length > 0,
    baseUsdcBalanceUsd: baseBalanceUsd,
    solanaUsdcBalanceUsd: solanaBalanceUsd,
    btcBalanceUsd: btc?.balanceUsd,
    stockBalances: Object.fromEntries(
      onSolana.tokenList.map(({ symbol, balanceUsd }) => [symbol, balanceUsd]),
    ),
  });
  const [selectedTokenId, selectToken] = useState(() =>
    options.some(({ id }) => id === defaultToken) ? defaultToken! : "usd",
  );
  const option = options.find(({ id }) => id === selectedTokenId)!;
  const asset = option.symbol === "BTC" ? btc : onSolana.getToken(option.symbol);
  return { options, option, selectToken, asset };
}

import { useState } from "react";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import {
  getAvailableEVMChains,
  getAvailableSolanaChains,
  getDefaultChainId,
  getSolanaChainId,
  isSolanaChainId,
} from "@/wallet/chains";
import { getStockSymbols } from "@/wallet/tokens/stocks";
import type { UsdcBalances } from "../bridge/bridgeInfo";
import { buildLuckyDrawTokenOptions } from "../tokens/tokenOptions";

const stocks = getStockSymbols();

/**
 * What is being sent. The chain always follows from it: "USD" spends where more dollars lie, everything
 * else where it is.
 */
export function useSendAsset(
  { baseBalanceUsd, solanaBalanceUsd }: UsdcBalances,
  defaultToken?: string,
) {
  const onEvm = useChainAssets(getDefaultChainId(), ["BTC"]);
  const onSolana = useChainAssets(getSolanaChainId(), stocks);
  const options = buildLuckyDrawTokenOptions({
    hasEVM: getAvailableEVMChains().length > 0,
    hasSolana: getAvailableSolanaChains().length > 0,
    baseUsdcBalanceUsd: baseBalanceUsd,
    solanaUsdcBalanceUsd: solanaBalanceUsd,
    btcBalanceUsd: onEvm.getToken("BTC")?.balanceUsd,
    stockBalances: Object.fromEntries(
      onSolana.tokenList.map(({ symbol, balanceUsd }) => [symbol, balanceUsd]),
    ),
  });
  const [selectedTokenId, selectToken] = useState(() =>
    options.some(({ id }) => id === defaultToken) ? defaultToken! : "usd",
  );
  const option = options.find(({ id }) => id === selectedTokenId)!;
  const { symbol, chainId } = option;
  const asset = (isSolanaChainId(chainId) ? onSolana : onEvm).getToken(symbol);
  return { options, option, selectToken, asset };
}

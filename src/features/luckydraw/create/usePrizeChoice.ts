import type { UsdcBalances } from "@/features/transfers/bridge/bridgeInfo";
import { useSendAsset } from "@/features/transfers/send/useSendAsset";
import { buildLuckyDrawTokenOptions } from "@/features/transfers/tokens/tokenOptions";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import { findPreselected, type PrizeParams } from "./form";

export type PrizeChoice = ReturnType<typeof usePrizeChoice>;

/** The token that the draw pays in. Its chain follows from the option, so no state can contradict another. */
export function usePrizeChoice(
  usdcBalances: UsdcBalances & { totalBalanceUsd: string | undefined },
  params: PrizeParams,
) {
  const everyOption = buildLuckyDrawTokenOptions({
    hasEVM: true,
    hasSolana: true,
    baseUsdcBalanceUsd: usdcBalances.baseBalanceUsd,
    solanaUsdcBalanceUsd: usdcBalances.solanaBalanceUsd,
  });
  const preselected = findPreselected(everyOption, params);
  const { options, option, selectToken } = useSendAsset(usdcBalances, preselected?.id);
  const { getToken, isLoading } = useChainAssets(option.chainId, [option.symbol]);
  const asset = getToken(option.symbol);
  const balanceUsd =
    option.id === "usd" ? usdcBalances.totalBalanceUsd : (asset?.balanceUsd ?? null);
  return { options, option, selectToken, asset, balanceUsd, isLoading };
}

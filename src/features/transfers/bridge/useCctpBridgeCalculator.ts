import { useMemo } from "react";
import { isPositive, plus } from "@/i18n/format";
import { useWalletAddresses } from "@/wallet/addresses";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getDefaultChainId, getSolanaChainId, type ChainId } from "@/wallet/chains";
import { useSolanaAtaFee } from "../ataFee/useSolanaAtaFee";
import { useActivePlan } from "../plan/queries";
import { resumePlan, startTransfer } from "../plan/sheet/useTransferPlan";
import {
  calculateBridgeInfo,
  computeMaxSpendableUsdc,
  type BridgeInfo,
  type Spending,
} from "./bridgeInfo";
import { pendingTransferOf, type BridgeOptions } from "./pendingTransfer";

/**
 * Tells a screen whether the chosen chain holds enough USDC, and starts a move of the shortfall.
 * The functions are memoised on the balances, so they can be called on every key press.
 */
export function useCctpBridgeCalculator() {
  const { usdc, solanaUsdc, isLoading } = usePortfolio();
  const { evmAddress, solanaAddress, isLoading: areAddressesLoading } = useWalletAddresses();
  const activePlanId = useActivePlan()?.planId;

  // Who has no account on a chain holds nothing there.
  const balanceOf = (address: string | undefined, asset: typeof usdc) =>
    asset === null || (!address && !areAddressesLoading) ? "0" : (asset?.balanceUsd ?? undefined);
  const baseBalanceUsd = balanceOf(evmAddress, usdc);
  const solanaBalanceUsd = balanceOf(solanaAddress, solanaUsdc);
  const { ataRentFeeUsd: solanaAccountFeeUsd } = useSolanaAtaFee({
    chainType: "SOLANA",
    tokenSymbol: "USDC",
    enabled: solanaBalanceUsd !== undefined && !isPositive(solanaBalanceUsd),
  });

  const answers = useMemo(() => {
    const balances = { baseBalanceUsd, solanaBalanceUsd };
    const known =
      baseBalanceUsd !== undefined && solanaBalanceUsd !== undefined
        ? { baseBalanceUsd, solanaBalanceUsd }
        : undefined;
    const totalBalanceUsd = known && plus(known.baseBalanceUsd, known.solanaBalanceUsd);
    return {
      calculateBridgeInfo: (spending: Spending) =>
        calculateBridgeInfo(spending, balances, solanaAccountFeeUsd),
      /** In dollars, and undefined until they are known. */
      usdcBalances: { ...balances, totalBalanceUsd },
      /** The most that can be spent on a chain, with a move where one is needed. */
      getMaxSpendableUsdc: (chainId: ChainId): string | undefined => {
        if (known && chainId === getSolanaChainId()) {
          return computeMaxSpendableUsdc({ targetChain: "solana", ...known, solanaAccountFeeUsd });
        }
        return known && chainId === getDefaultChainId()
          ? computeMaxSpendableUsdc({ targetChain: "base", ...known })
          : totalBalanceUsd;
      },
    };
  }, [baseBalanceUsd, solanaBalanceUsd, solanaAccountFeeUsd]);

  const startBridge = useMemo(
    () => (info: BridgeInfo, options?: BridgeOptions) => {
      // The balances still lack what is on its way, so the same move would be offered again.
      if (activePlanId) return resumePlan(activePlanId);
      const pending = pendingTransferOf(info, { evmAddress, solanaAddress }, options);
      if (pending) startTransfer(pending);
    },
    [activePlanId, evmAddress, solanaAddress],
  );

  return { ...answers, startBridge, isLoading, hasInFlightPlan: activePlanId !== undefined };
}

import { useMemo } from "react";
import { plus } from "@/i18n/format";
import { useWalletAddresses } from "@/wallet/addresses";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getDefaultChainId, getSolanaChainId, type ChainId } from "@/wallet/chains";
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

  // No account on a chain means a zero balance. Only a balance that couldn't be read is unknown.
  const balanceOf = (address: string | undefined, balanceUsd: string | null | undefined) =>
    address || areAddressesLoading ? (balanceUsd ?? null) : "0";
  const baseBalanceUsd = balanceOf(evmAddress, usdc?.balanceUsd);
  const solanaBalanceUsd = balanceOf(solanaAddress, solanaUsdc?.balanceUsd);

  const answers = useMemo(() => {
    const balances = { baseBalanceUsd, solanaBalanceUsd };
    const isKnown = baseBalanceUsd !== null && solanaBalanceUsd !== null;
    const totalBalanceUsd = isKnown ? plus(baseBalanceUsd, solanaBalanceUsd) : null;
    return {
      calculateBridgeInfo: (spending: Spending) => calculateBridgeInfo(spending, balances),
      /** In dollars; null is unknown, and reads "--". */
      usdcBalances: { ...balances, totalBalanceUsd },
      /** The most that can be spent on a chain, with a move where one is needed. Null while it is unknown. */
      getMaxSpendableUsdc: (chainId: ChainId): string | null => {
        if (!isKnown) return null;
        if (chainId === getSolanaChainId()) {
          return computeMaxSpendableUsdc({ targetChain: "solana", ...balances });
        }
        return chainId === getDefaultChainId()
          ? computeMaxSpendableUsdc({ targetChain: "base", ...balances })
          : totalBalanceUsd;
      },
    };
  }, [baseBalanceUsd, solanaBalanceUsd]);

  const startBridge = useMemo(
    () => (info: BridgeInfo, options?: BridgeOptions) => {
      // The balances still lack what is on its way, so the same move would be offered again.
      if (activePlanId) return resumePlan(activePlanId);
      const pending = pendingTransferOf(info, { evmAddress, solanaAddress }, options);
      if (pending) startTransfer(pending);
    },
    [activePlanId, evmAddress, solanaAddress],
  );

  return { ...answers, startBridge, isLoading };
}

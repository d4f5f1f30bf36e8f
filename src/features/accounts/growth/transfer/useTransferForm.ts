import { useState } from "react";
import { useCctpBridgeCalculator } from "@/features/transfers/bridge/useCctpBridgeCalculator";
import { formatTokenAmount, gt, parseTokenAmount } from "@/i18n/format";
import { WITHDRAW_FEE_ENABLED, type GrowthAccount } from "../../growthAccounts";
import { USDC_DECIMALS, type GrowthTransferDirection } from "../model";
import { useGrowthVaultBalance, useLastYearsPosition } from "../queries";
import { computeWithdrawFee, displayedMaximum, profitRatioOf, typedAmount } from "./amounts";

/** The typed amount and all that follows from it: the maximum, the fee, and a move between chains. */
export function useTransferForm(account: GrowthAccount, direction: GrowthTransferDirection) {
  const [amount, setAmount] = useState("");
  const isDeposit = direction === "deposit";
  const cash = useCctpBridgeCalculator();
  const balance = useGrowthVaultBalance(account);
  const hasFee = WITHDRAW_FEE_ENABLED && !isDeposit;
  const position = useLastYearsPosition(account, { enabled: hasFee, gate: balance });

  const withdrawable =
    balance.maxWithdraw === null ? null : formatTokenAmount(balance.maxWithdraw, USDC_DECIMALS);
  const maximum = displayedMaximum(isDeposit ? cash.usdcBalances.totalBalanceUsd : withdrawable);
  const units = BigInt(parseTokenAmount(amount, USDC_DECIMALS));
  const profitRatio = hasFee ? profitRatioOf(position.data?.currentState) : undefined;
  const bridge = cash.calculateBridgeInfo({ chainId: "base", isUsdc: isDeposit, amount });
  // An amount can be above the maximum when it was typed before that was known.
  const isCovered = maximum !== null && !gt(amount, maximum) && !bridge.insufficientTotal;

  return {
    amount,
    units,
    maximum,
    isMaximumUnreadable: maximum === null && (isDeposit ? !cash.isLoading : balance.isError),
    profitRatio,
    fee: computeWithdrawFee(units, profitRatio),
    needsMove: bridge.needsBridge && !bridge.insufficientTotal,
    canSubmit: units > 0n && isCovered && !(hasFee && position.isLoading),
    type: (text: string) => setAmount(typedAmount(text, maximum)),
    startMove: (label: string) =>
      cash.startBridge(bridge, {
        context: {
          type: "growth",
          params: { label, token: account.assetAddress, chainId: "base" },
        },
        contextLabel: label,
      }),
  };
}

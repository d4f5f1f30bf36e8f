import { useNavigation } from "expo-router";
import { haptic } from "@/core/haptics";
import { MoveFeeNotice } from "@/features/transfers/bridge/MoveNotice";
import { useCctpBridgeCalculator } from "@/features/transfers/bridge/useCctpBridgeCalculator";
import { useAutoOpenTransferPlanSheet } from "@/features/transfers/plan/sheet/useAutoOpenTransferPlanSheet";
import { formatUsdValueOrPlaceholder, isPositive, parseTokenAmount } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { toast } from "@/ui/toast/toast";
import { useBusyAction } from "@/ui/useBusyAction";
import { useHasLasted } from "@/ui/useHasLasted";
import { getDefaultChainId } from "@/wallet/chains";
import { useEIP7702Account } from "@/wallet/evm/useEIP7702Account";
import { config } from "@/wallet/networkConfig";
import { usePrepare } from "@/wallet/payments/usePayment";
import { MainButton } from "../widgets/MainButton";
import { FundingForm } from "./FundingForm";
import { useCardCollateralToken, useCollateralDeposit } from "./queries";
import { shortAddress, topUpStepOf } from "./rules";
import { useFunding } from "./useFunding";

export function CardTopUpScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { guard } = useBiometricGuard();
  const { amount, onChangeAmount, isReady, prepare, send } = useFunding("top-up");
  const { depositAddress, isUnavailable } = useCollateralDeposit(config.chain.id);
  const token = useCardCollateralToken(useEIP7702Account().address);
  const { isTestToken } = token;

  const { calculateBridgeInfo, getMaxSpendableUsdc, startBridge, usdcBalances } =
    useCctpBridgeCalculator();
  useAutoOpenTransferPlanSheet({ selectedTokenId: isTestToken ? "rUSD" : "usdc" });
  const bridge = calculateBridgeInfo({
    chainId: getDefaultChainId(),
    isUsdc: !isTestToken,
    amount,
  });

  const balanceUsd = isTestToken ? token.balanceUsd : usdcBalances.totalBalanceUsd;
  const balanceText =
    isTestToken && balanceUsd ? `$${balanceUsd}` : formatUsdValueOrPlaceholder(balanceUsd);
  const step = topUpStepOf(amount, balanceUsd, bridge, isTestToken);

  let receiver = t("spend.card.common.loading");
  if (isUnavailable) receiver = "--";
  if (depositAddress) receiver = shortAddress(depositAddress);

  const isUnreadable = useHasLasted(step === "wait" && isPositive(amount));
  let reason;
  if (isUnavailable) reason = t("spend.card.topUp.tryAgainLater");
  if (isUnreadable) reason = t("p2pTransfer.balanceUnreadable");

  function move() {
    startBridge(bridge, {
      context: { type: "top-up", params: { action: "card-topup", amount } },
      contextLabel: t("spend.card.topUp.title"),
    });
  }

  const transfer = depositAddress && {
    toAddress: depositAddress,
    tokenAddress: token.tokenAddress,
    amount: BigInt(parseTokenAmount(amount, token.tokenDecimals)),
  };
  const [isSending, topUp] = useBusyAction(async () => {
    // Without the form, nothing would close the loading screen.
    if (!(await guard("transaction_confirm")) || !navigation.isFocused()) return;
    if (!transfer) {
      haptic.error();
      return toast.error(t("spend.card.topUp.configError"), t("spend.card.topUp.tryAgainLater"));
    }
    await send(async () => ({ flow: "card-top-up", transfer, confirmedAt: Date.now() }));
  });
  const canTopUp = step === "continue" && transfer && isReady && !isSending;
  usePrepare(
    canTopUp ? `${depositAddress} ${amount}` : "",
    async () => transfer && prepare({ transfer }),
    1000,
  );

  return (
    <FundingForm
      direction="top-up"
      title={t("spend.card.topUp.title")}
      amount={amount}
      onChangeAmount={onChangeAmount}
      balance={{
        label: t("accountDetail.cashAccount"),
        text: balanceText,
        usd: isTestToken ? balanceUsd : getMaxSpendableUsdc(getDefaultChainId()),
      }}
      isInsufficient={step === "insufficient"}
      notice={<MoveFeeNotice isYellow bridge={bridge} />}
      fromDetail={`Balance: ${balanceText}${isTestToken ? " (rUSD)" : ""}`}
      toDetail={receiver}
      reason={reason}
      button={
        step === "move" ? (
          <MainButton label={t("common.move")} onPress={move} />
        ) : (
          <MainButton label={t("common.Continue")} disabled={!canTopUp} onPress={topUp} />
        )
      }
    />
  );
}

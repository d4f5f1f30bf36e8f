import { useRoute, useRouter } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { logger } from "@/core/logger";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Alert, AlertDescription } from "@/ui/Alert";
import { Button } from "@/ui/Button";
import { GoBackButton } from "@/ui/GoBackButton";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcWallet } from "@/ui/icons/icWallet";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { toast } from "@/ui/toast/toast";
import {
  getChainConfig,
  getDefaultChainId,
  getSolanaChainId,
  isSolanaChainId,
} from "@/wallet/chains";
import { useCctpBridgeCalculator } from "../bridge/useCctpBridgeCalculator";
import { useAutoOpenTransferPlanSheet } from "../plan/sheet/useAutoOpenTransferPlanSheet";
import { AmountField } from "../send/AmountField";
import { typeAmount } from "../send/sendForm";
import { Side, WayDown } from "../Side";
import { validateWithdraw } from "../validation";
import { AddressField } from "./AddressField";
import { confirmedWithdrawal, type ConfirmedWithdrawal } from "./confirmedWithdrawal";
import { useWithdrawnToken } from "./useWithdrawnToken";
import { WithdrawConfirmBottomSheet } from "./WithdrawConfirmBottomSheet";
import { withdrawButtonOf } from "./withdrawForm";

const log = logger.child({ screen: "Send" });

/** Takes how much of one token leaves for which outside wallet. */
export function WalletSendScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const { showBottomSheet } = useGlobalModal();
  const params = useRoute().params as { chainId?: string; symbol?: string } | undefined;
  const tokenSymbol = params?.symbol ?? "USDC";
  const isUsdc = tokenSymbol.toUpperCase() === "USDC";
  const isSolana = isSolanaChainId(params?.chainId ?? "");
  const networkType = isSolana ? "SOLANA" : "EVM";
  const chainId = isSolana ? getSolanaChainId() : getDefaultChainId();
  const network = getChainConfig(chainId)?.name ?? (isSolana ? "Solana" : "Base");
  useAutoOpenTransferPlanSheet({ selectedTokenId: isUsdc ? "usdc" : tokenSymbol });

  const [amount, setAmount] = useState("");
  const [walletAddress, setWalletAddress] = useState("");
  const token = useWithdrawnToken(chainId, tokenSymbol);
  const { calculateBridgeInfo, usdcBalances, startBridge } = useCctpBridgeCalculator();
  const bridge = calculateBridgeInfo({ chainId, isUsdc, amount });
  const { action, isEnabled } = withdrawButtonOf({
    amount,
    walletAddress,
    network: networkType,
    balance: token.balance,
    isUsdc,
    bridge,
  });

  function move() {
    const label = t("transferPlan.context.withdraw", { amount });
    startBridge(bridge, {
      context: { type: "withdraw", params: { label, originalChainId: chainId } },
    });
  }

  function review() {
    const withdrawal: ConfirmedWithdrawal = { chainId, tokenSymbol, amount, walletAddress };
    try {
      validateWithdraw({ ...withdrawal, balance: token.balance, networkType });
    } catch (error) {
      toast.error((error as Error).message);
      return;
    }
    log.info("Opening withdrawal confirmation", withdrawal);
    showBottomSheet({
      useCustomWrapper: true,
      customWrapper: WithdrawConfirmBottomSheet,
      props: {
        ...withdrawal,
        networkType,
        tokenMintAddress: isSolana ? token.address : undefined,
        tokenPriceUsd: token.priceUsd,
        onConfirm() {
          log.info("Withdrawal confirmed");
          confirmedWithdrawal.give(withdrawal);
          router.push("/account/withdrawal-processing");
        },
        onCancel: () => log.info("Withdrawal cancelled"),
      },
    });
  }

  const labels = {
    insufficient: t("withdraw.validation.insufficientBalanceShort"),
    move: t("common.move"),
    continue: t("withdraw.submitTitle"),
  };
  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      bottomAction={
        <View className="bg-background px-4 pb-4 pt-2">
          <Button
            size="lg"
            disabled={!isEnabled}
            onPress={action === "move" ? move : review}
            className="bg-neutral-900"
          >
            <Text className={action === "insufficient" ? "text-error-700" : ""}>
              {labels[action]}
            </Text>
          </Button>
        </View>
      }
    >
      <View className="gap-6 px-4 pb-6 pt-2">
        <View className="flex-row items-center gap-3">
          <GoBackButton />
          <ThemedText
            role="heading"
            type="Heading/SM/Semi-bold"
            className="flex-1 text-neutral-900"
          >
            {t("withdrawToWallet.withdrawTitle")}
          </ThemedText>
        </View>

        <View className="items-center gap-1">
          <ThemedText className="text-neutral-600">{t("withdrawToWallet.withdrawDesc")}</ThemedText>
          <AmountField
            label={t("withdrawToWallet.amountPlaceholder")}
            placeholder={t("withdrawToWallet.amountPlaceholder")}
            unit={isUsdc ? undefined : tokenSymbol}
            value={amount}
            onChangeText={(next) =>
              setAmount((before) => typeAmount(before, next, token.decimals || Infinity))
            }
          />
          <ThemedText type="Body/SM/Regular" className="text-center text-neutral-600">
            {isUsdc
              ? `${t("accountDetail.cashAccount")} • ${formatUsdValueOrPlaceholder(usdcBalances.totalBalanceUsd)}`
              : t("withdrawToWallet.balanceWithNetwork", {
                  network,
                  balance: `${token.balance} ${tokenSymbol}`,
                })}
          </ThemedText>
        </View>

        {bridge.needsBridge && (
          <Alert icon={IcInfo}>
            <AlertDescription>
              {t("createLuckyDraw.bridgeWarning", { fee: bridge.cctpFee ?? "0.00" })}
            </AlertDescription>
          </Alert>
        )}

        <View>
          <Side label={t("withdrawToWallet.confirmWithdrawTitle")}>
            <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
              {t("accountDetail.currentAccount")}
            </ThemedText>
          </Side>
          <WayDown />
          <Side label={t("withdraw.toTitle")}>
            <View className="flex-row items-center gap-2">
              <IcWallet width={20} height={20} className="text-neutral-900" />
              <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
                {t("withdrawToWallet.newWalletTitle")}
              </ThemedText>
            </View>
            <View className="h-px bg-neutral-300" />
            <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
              {t("withdrawToWallet.pasteWalletAddressTitle", { network })}
            </ThemedText>
            <AddressField
              label={t("withdrawToWallet.withdrawToTitle", { network })}
              network={networkType}
              value={walletAddress}
              onChangeText={setWalletAddress}
            />
          </Side>
        </View>
      </View>
    </SafeArea>
  );
}

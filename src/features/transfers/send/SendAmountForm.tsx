import { useRouter } from "expo-router";
import { useState, type ReactNode, type Ref } from "react";
import type { ScrollView } from "react-native";
import { formatUsdValueOrPlaceholder, isPositive, isStableCoin } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { AmountField } from "@/ui/money/AmountField";
import { BalanceMaxRow } from "@/ui/money/BalanceMaxRow";
import { isSolanaChainId } from "@/wallet/chains";
import type { useCctpBridgeCalculator } from "../bridge/useCctpBridgeCalculator";
import { useMaxAmount } from "../bridge/useMaxAmount";
import type { TransferRecipient } from "../recipient/recipient";
import type { TokenOption } from "../tokens/tokenOptions";
import { TransferForm } from "../TransferForm";
import { confirmedSend, type ConfirmedSend } from "./confirmedSend";
import { sendButtonOf, typeAmount } from "./sendForm";
import { TransferConfirmBottomSheet } from "./TransferConfirmBottomSheet";

interface SendAmountFormProps {
  calculator: ReturnType<typeof useCctpBridgeCalculator>;
  option: TokenOption;
  /** Null for USDC, and until the token's balance has been read. */
  asset: { priceUsd: string | null; tokenAddress: string } | null;
  recipient: TransferRecipient | undefined;
  networkName: string;
  scrollViewRef: Ref<ScrollView>;
  tokenButton: ReactNode;
  /** Takes or shows the recipient. */
  children: ReactNode;
}

/** Holds the typed amount, so that a key press doesn't run the screen's balance queries again. */
export function SendAmountForm({
  calculator: { calculateBridgeInfo, usdcBalances, startBridge },
  option,
  asset,
  recipient,
  networkName,
  scrollViewRef,
  tokenButton,
  children,
}: SendAmountFormProps) {
  const { t } = useTranslation();
  const router = useRouter();
  const { showBottomSheet } = useGlobalModal();
  const [amount, setAmount] = useState("");

  const { symbol: tokenSymbol, chainId } = option;
  const isUsdc = tokenSymbol === "USDC";
  const bridge = calculateBridgeInfo({ chainId, isUsdc, amount });
  const balanceUsd =
    option.id === "usd" ? usdcBalances.totalBalanceUsd : (option.balanceUsd ?? null);
  const max = useMaxAmount({ balance: balanceUsd, decimals: 2 });
  const hasRecipient = Boolean(recipient?.address);
  const button = sendButtonOf({ amount, bridge, isUsdc, balanceUsd, hasRecipient });

  function move() {
    const label = t("transferPlan.context.send", { amount });
    startBridge(bridge, {
      context: { type: "send", params: { label, originalChainId: chainId } },
    });
  }

  function review({ address, username }: TransferRecipient) {
    const isSolana = isSolanaChainId(chainId);
    const send: ConfirmedSend = {
      amount,
      recipientAddress: address,
      username: username ? `@${username}` : address,
      chainId,
      networkName,
      tokenSymbol,
      tokenPrice: asset?.priceUsd ?? null,
    };
    showBottomSheet({
      useCustomWrapper: true,
      customWrapper: TransferConfirmBottomSheet,
      props: {
        ...send,
        recipientUsername: username,
        isStable: isStableCoin(tokenSymbol),
        chainType: isSolana ? "SOLANA" : undefined,
        tokenMintAddress: isSolana ? asset?.tokenAddress : undefined,
        onConfirm() {
          confirmedSend.give(send);
          router.push("/account/send/processing");
        },
      },
    });
  }

  return (
    <TransferForm
      flow="send"
      title={t("p2pTransfer.sendMoney.title")}
      bridge={bridge}
      fromLabel={t("p2pTransfer.sendAmount.from")}
      recipientTitle={t("p2pTransfer.sendMoney.recipient")}
      action={button.action}
      actionLabel={t("p2pTransfer.sendAmount.sendButton")}
      isEnabled={button.isEnabled}
      isWaitingForBalance={
        isUsdc ? bridge.isUnknown === true : balanceUsd === null && isPositive(amount)
      }
      onPress={() => {
        if (button.press === "move") move();
        else if (button.press === "review" && recipient) review(recipient);
      }}
      scrollViewRef={scrollViewRef}
      amount={
        <>
          {tokenButton}
          <AmountField
            label={t("p2pTransfer.confirm.sendAmount")}
            value={amount}
            onChangeText={(next) => setAmount((before) => typeAmount(before, next))}
          />
          <BalanceMaxRow
            testID="send"
            sourceLabel={t("accountDetail.balance")}
            formattedBalance={formatUsdValueOrPlaceholder(balanceUsd)}
            hideMax={max.isZero}
            onPressMax={() => setAmount(max.maxAmount)}
          />
        </>
      }
    >
      {children}
    </TransferForm>
  );
}

import { useRoute, useRouter } from "expo-router";
import { useRef, useState } from "react";
import { View, type LayoutChangeEvent, type ScrollView } from "react-native";
import { formatUsdValueOrPlaceholder, isStableCoin } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { Image } from "@/ui/Image";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { getChainConfig, isSolanaChainId } from "@/wallet/chains";
import { BalanceMaxRow } from "@/ui/money/BalanceMaxRow";
import { useCctpBridgeCalculator } from "../bridge/useCctpBridgeCalculator";
import { useMaxAmount } from "../bridge/useMaxAmount";
import { useAutoOpenTransferPlanSheet } from "../plan/sheet/useAutoOpenTransferPlanSheet";
import { RecipientInput } from "../recipient/RecipientInput";
import { useShowTokenSelector } from "../tokens/useShowTokenSelector";
import { TransferForm } from "../TransferForm";
import { AmountField } from "@/ui/money/AmountField";
import { confirmedSend, type ConfirmedSend } from "./confirmedSend";
import { FixedRecipient } from "./FixedRecipient";
import { sendButtonOf, typeAmount } from "./sendForm";
import { TransferConfirmBottomSheet } from "./TransferConfirmBottomSheet";
import { useSendAsset } from "./useSendAsset";
import { useSendRecipient, type RecipientParams } from "./useSendRecipient";

interface SendParams extends RecipientParams {
  /** Id of the token option to begin with. */
  defaultToken?: string;
}

export function SendMoneyScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const params = (useRoute().params ?? {}) as SendParams;
  const { showBottomSheet } = useGlobalModal();
  const { calculateBridgeInfo, usdcBalances, startBridge } = useCctpBridgeCalculator();

  const { options, option, selectToken, asset } = useSendAsset(usdcBalances, params.defaultToken);
  const { id: selectedTokenId, symbol: tokenSymbol, chainId } = option;
  const networkName = getChainConfig(chainId)?.name ?? "Base";
  const isSolanaChain = isSolanaChainId(chainId);
  useAutoOpenTransferPlanSheet({ selectedTokenId });
  const showTokenSelector = useShowTokenSelector({
    selectedTokenId,
    options,
    onSelect: selectToken,
    title: t("p2pTransfer.selectToken"),
  });

  const { isFixed, text, setText, select, recipient } = useSendRecipient(params, chainId);

  const [amount, setAmount] = useState("");
  const isUsdc = tokenSymbol === "USDC";
  const bridge = calculateBridgeInfo({ chainId, isUsdc, amount });
  const balanceUsd =
    selectedTokenId === "usd" ? usdcBalances.totalBalanceUsd : (option.balanceUsd ?? null);
  const max = useMaxAmount({ balance: balanceUsd, decimals: 2 });
  const button = sendButtonOf({
    amount,
    bridge,
    isUsdc,
    balanceUsd,
    hasRecipient: Boolean(recipient?.address),
  });

  function move() {
    const label = t("transferPlan.context.send", { amount });
    startBridge(bridge, {
      context: { type: "send", params: { label, originalChainId: chainId } },
    });
  }

  function review({ address, username }: NonNullable<typeof recipient>) {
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
        chainType: isSolanaChain ? "SOLANA" : undefined,
        tokenMintAddress: isSolanaChain ? asset?.tokenAddress : undefined,
        onConfirm() {
          confirmedSend.give(send);
          router.push("/account/send/processing");
        },
      },
    });
  }

  // Whoever is found appears below the field, where the keyboard would hide them.
  const scroll = useRef<ScrollView>(null);
  const recipientHeight = useRef(Infinity);
  const follow = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (layout.height > recipientHeight.current) scroll.current?.scrollToEnd();
    recipientHeight.current = layout.height;
  };

  return (
    <TransferForm
      title={t("p2pTransfer.sendMoney.title")}
      bridge={bridge}
      fromLabel={t("p2pTransfer.sendAmount.from")}
      recipientTitle={t("p2pTransfer.sendMoney.recipient")}
      action={button.action}
      actionLabel={t("p2pTransfer.sendAmount.sendButton")}
      isEnabled={button.isEnabled}
      onPress={() => {
        if (button.press === "move") move();
        else if (button.press === "review" && recipient) review(recipient);
      }}
      scrollViewRef={scroll}
      amount={
        <>
          <Pressable
            role="button"
            aria-label={`${t("p2pTransfer.selectToken")}: ${option.displayName}`}
            onPress={showTokenSelector}
            className="min-h-11 flex-row items-center gap-2 rounded-full bg-neutral-100 py-2 pl-2 pr-4 active:opacity-60"
          >
            <Image source={option.icon} className="size-7" />
            <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
              {option.displayName}
            </ThemedText>
            <ChevronDown width={14} height={14} strokeWidth={2.5} className="text-neutral-600" />
          </Pressable>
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
      {isFixed ? (
        <FixedRecipient recipient={recipient} networkName={networkName} />
      ) : (
        <>
          <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
            {t("p2pTransfer.sendMoney.helperText", { chain: networkName })}
          </ThemedText>
          <View onLayout={follow}>
            <RecipientInput
              value={text}
              onChangeText={setText}
              selectedRecipient={recipient?.type === "email" ? recipient : undefined}
              onSelect={select}
              onDeselect={() => select(undefined)}
              chainName={networkName}
              isSolanaChain={isSolanaChain}
            />
          </View>
        </>
      )}
    </TransferForm>
  );
}

import { useRef, useState } from "react";
import { View } from "react-native";
import { logger } from "@/core/logger";
import { truncateAddress } from "@/core/text";
import { lt, round, withoutTrailingZeros } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcShieldCheck } from "@/ui/icons/icShieldCheck";
import { InlineTooltip } from "@/ui/InlineTooltip";
import { LoaderButton } from "@/ui/LoaderButton";
import type { CustomWrapperProps } from "@/ui/modal/modalStack";
import { Sheet } from "@/ui/modal/Sheet";
import type { SheetHandle } from "@/ui/modal/SheetFrame";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { useSolanaAtaFee } from "../ataFee/useSolanaAtaFee";
import { TransferDetailRow } from "../TransferDetailRow";
import { getAssetDisplayName } from "./assetName";
import { tokensFor } from "./confirmedSend";

const log = logger.child({ component: "TransferConfirmSheet" });

/** In dollars: less is not worth opening an account for. */
const leastWithNewAccount = "0.5";

export interface TransferConfirmProps {
  /** In dollars. */
  amount?: string | undefined;
  /** Missing where the recipient is only an address. */
  recipientUsername?: string | undefined;
  recipientAddress?: string | undefined;
  networkName?: string | undefined;
  tokenSymbol?: string | undefined;
  isStable?: boolean | undefined;
  tokenPrice?: string | null | undefined;
  chainType?: "SOLANA" | undefined;
  tokenMintAddress?: string | undefined;
  onConfirm?: (() => unknown) | undefined;
  onCancel?: (() => void) | undefined;
}

/** "0x1234...abcd"; what is short anyway stays whole. */
const formatRecipientAddress = (address: string) =>
  address.length <= 12 ? address : truncateAddress(address, { prefix: 6 });

/** Shows what is about to be paid, to whom and at what cost, and asks for the last word. */
export function TransferConfirmBottomSheet({
  modal,
  onDismiss,
}: CustomWrapperProps<TransferConfirmProps>) {
  const {
    amount = "",
    recipientUsername,
    recipientAddress = "",
    networkName = "",
    tokenSymbol = "USDC",
    isStable = true,
    tokenPrice,
    chainType,
    tokenMintAddress,
    onConfirm,
    onCancel,
  } = modal.props ?? {};
  const { t } = useTranslation();
  const sheet = useRef<SheetHandle>(null);
  const [isProcessing, setProcessing] = useState(false);

  const { needsAtaCreation, ataRentFeeUsd, actualAmountReceived, isLoading, isError, isNoWallet } =
    useSolanaAtaFee({
      chainType,
      tokenSymbol,
      tokenMintAddress,
      amountUsd: amount,
      ownerAddress: recipientAddress,
      enabled: recipientAddress !== "",
    });
  const isTooLow = ataRentFeeUsd !== undefined && lt(amount, leastWithNewAccount);

  const asset = getAssetDisplayName(tokenSymbol);
  const shortAddress = formatRecipientAddress(recipientAddress);
  const recipient = recipientUsername ? `@${recipientUsername}` : shortAddress;
  const worth = (dollars: string) => {
    const tokens = isStable ? "" : tokensFor(dollars, tokenSymbol, tokenPrice);
    if (!tokens) return `$${dollars}`;
    const symbol = getTokenDisplaySymbol(tokenSymbol);
    return `${withoutTrailingZeros(round(tokens, 8))} ${symbol} (~$${dollars})`;
  };

  const close = () => (sheet.current ? sheet.current.close() : onDismiss());
  const confirm = async () => {
    if (isProcessing || isLoading || isTooLow) return;
    setProcessing(true);
    log.info("Confirming transfer", { amount, recipientUsername, recipientAddress });
    try {
      await onConfirm?.();
      close();
    } catch (error) {
      log.error("Error confirming transfer", error);
      setProcessing(false);
    }
  };

  const cancel = () => {
    onCancel?.();
    close();
  };

  const title = t("p2pTransfer.confirm.title");
  const shown = { labelClassName: "text-neutral-600" };
  return (
    <Sheet
      ref={sheet}
      label={title}
      options={{ enableDynamicSizing: true, enablePanDownToClose: true }}
      onClose={onDismiss}
    >
      <View className="gap-5 pb-2">
        <View className="items-center gap-3">
          <View className="size-14 items-center justify-center rounded-full bg-primary-100">
            <IcShieldCheck width={28} height={28} className="text-primary-500" />
          </View>
          <ThemedText role="heading" type="Heading/SM/Semi-bold" className="text-neutral-900">
            {title}
          </ThemedText>
        </View>

        <View className="gap-4 rounded-2xl bg-neutral-100 p-4">
          <TransferDetailRow
            {...shown}
            label={t("p2pTransfer.confirm.sendAmount")}
            value={<ThemedText type="Heading/SM/Semi-bold">{worth(amount)}</ThemedText>}
          />
          <TransferDetailRow {...shown} label={t("p2pTransfer.confirm.asset")} value={asset} />
          {ataRentFeeUsd !== undefined && (
            <TransferDetailRow
              {...shown}
              label={t("p2pTransfer.confirm.tokenInitFee")}
              value={`$${ataRentFeeUsd}`}
              rightElement={
                <InlineTooltip
                  side="bottom"
                  trigger={<IcInfo width={16} height={16} className="text-neutral-600" />}
                >
                  <Text>{t("p2pTransfer.confirm.feeTooltip")}</Text>
                </InlineTooltip>
              }
            />
          )}
          {needsAtaCreation && actualAmountReceived !== undefined && (
            <TransferDetailRow
              {...shown}
              label={t("p2pTransfer.confirm.actualReceived")}
              value={worth(actualAmountReceived)}
            />
          )}
          <TransferDetailRow
            {...shown}
            label={t("p2pTransfer.confirm.network")}
            value={networkName}
          />
          <TransferDetailRow
            {...shown}
            label={t("p2pTransfer.confirm.recipient")}
            value={
              recipientUsername ? (
                <>
                  @{recipientUsername}{" "}
                  <ThemedText type="Body/SM/Regular" className="text-neutral-600">
                    {shortAddress}
                  </ThemedText>
                </>
              ) : (
                recipientAddress
              )
            }
          />
        </View>

        <View className="gap-2">
          <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-700">
            {t(isStable ? "p2pTransfer.confirm.warning" : "p2pTransfer.confirm.warningToken", {
              amount,
              token: asset,
              tokenName: asset,
              username: recipient,
              network: networkName,
            })}
          </ThemedText>
          <ThemedText type="Body/SM/Semi-bold" className="leading-5 text-neutral-900">
            {t("p2pTransfer.confirm.irreversible")}
          </ThemedText>
          {isTooLow && (
            <ThemedText role="alert" type="Body/SM/Regular" className="leading-5 text-error-700">
              {t("p2pTransfer.confirm.amountTooLowForAta")}
            </ThemedText>
          )}
          {isError && (
            <ThemedText role="alert" type="Body/SM/Regular" className="leading-5 text-error-700">
              {isNoWallet
                ? t("withdraw.validation.invalidSolanaAddress")
                : t("p2pTransfer.confirm.checkFailed")}
            </ThemedText>
          )}
        </View>

        <View className="flex-row gap-3">
          <Button
            variant="secondary"
            size="lg"
            disabled={isProcessing}
            onPress={cancel}
            className="flex-1 bg-neutral-200 px-2"
          >
            <Text className="text-neutral-900">{t("common.cancel")}</Text>
          </Button>
          <LoaderButton
            size="lg"
            disabled={isProcessing || isTooLow}
            loading={isLoading}
            showChildrenOnLoading
            onPress={() => void confirm()}
            className="flex-1 bg-neutral-900 px-2"
          >
            <Text>{t(`p2pTransfer.confirm.${isProcessing ? "processing" : "confirmButton"}`)}</Text>
          </LoaderButton>
        </View>
      </View>
    </Sheet>
  );
}

import { useRef, useState } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { logger } from "@/core/logger";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { CopyButton } from "@/ui/CopyButton";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcWallet } from "@/ui/icons/icWallet";
import { InlineTooltip } from "@/ui/InlineTooltip";
import { LoaderButton } from "@/ui/LoaderButton";
import type { CustomWrapperProps } from "@/ui/modal/modalStack";
import { Sheet } from "@/ui/modal/Sheet";
import type { SheetHandle } from "@/ui/modal/SheetFrame";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { getDefaultChainConfig, type ChainId, type NetworkType } from "@/wallet/chains";
import { useSolanaFee } from "@/wallet/solana/useSolanaFee";
import { useTokenAccount } from "../ataFee/useTokenAccount";
import { TransferDetailRow } from "../TransferDetailRow";
import { withdrawalCost } from "./withdrawalCost";

const log = logger.child({ component: "WithdrawConfirmBottomSheet" });

export interface WithdrawConfirmProps {
  /** In whole tokens. */
  amount: string;
  walletAddress: string;
  tokenSymbol: string;
  networkType: NetworkType;
  chainId: ChainId;
  /** On Solana. */
  tokenMintAddress?: string | undefined;
  /** Of one whole token; absent while nobody knows it. */
  tokenPriceUsd?: string | undefined;
  onConfirm: () => unknown;
  onCancel?: (() => void) | undefined;
}

/** The last look at a withdrawal: what leaves, what arrives, and where. */
export function WithdrawConfirmBottomSheet({
  modal,
  onDismiss,
}: CustomWrapperProps<WithdrawConfirmProps>) {
  return modal.props && <ConfirmSheet {...modal.props} onDismiss={onDismiss} />;
}

function ConfirmSheet({
  amount,
  walletAddress,
  tokenSymbol,
  networkType,
  chainId,
  tokenMintAddress,
  tokenPriceUsd,
  onConfirm,
  onCancel,
  onDismiss,
}: WithdrawConfirmProps & { onDismiss: () => void }) {
  const { t } = useTranslation();
  const sheet = useRef<SheetHandle>(null);
  const [isSubmitting, setSubmitting] = useState(false);
  const isSolana = networkType === "SOLANA";
  const network = isSolana ? "Solana" : getDefaultChainConfig().name;

  const account = useTokenAccount(tokenMintAddress, walletAddress, { enabled: isSolana });
  const fees = useSolanaFee(chainId, { enabled: isSolana });
  const opensAccount = account.exists === false;
  const cost =
    opensAccount && tokenMintAddress
      ? withdrawalCost(
          { amount, tokenSymbol, tokenPriceUsd },
          fees.estimateFeePayment(tokenMintAddress, { ataCount: 1 }),
        )
      : undefined;
  // Nobody confirms a price that nobody knows.
  const isUnchecked = account.isError || (opensAccount && !fees.config && fees.isConfigError);
  const isLoading = account.isLoading || fees.isConfigLoading;
  const isBlocked = isSubmitting || isLoading || isUnchecked || cost?.isTooLow === true;

  const close = () => (sheet.current ? sheet.current.close() : onDismiss());
  const cancel = () => {
    log.info("User cancelled withdrawal");
    onCancel?.();
    close();
  };
  const confirm = async () => {
    if (isBlocked) return;
    setSubmitting(true);
    log.info("Confirming withdrawal", { amount, walletAddress });
    try {
      await onConfirm();
      close();
    } catch (error) {
      log.error("Error confirming withdrawal", error);
      setSubmitting(false);
    }
  };

  const title = t("withdrawToWallet.confirm.title");
  const shownAmount = `${amount} ${tokenSymbol}`;
  const problem = account.isNoWallet
    ? t("withdraw.validation.invalidSolanaAddress")
    : isUnchecked
      ? t("p2pTransfer.confirm.checkFailed")
      : cost?.isTooLow && t("withdrawToWallet.confirm.amountTooLowForAta");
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
            <IcWallet width={28} height={28} className="text-primary-500" />
          </View>
          <ThemedText
            role="heading"
            type="Heading/SM/Semi-bold"
            className="text-center text-neutral-900"
          >
            {title}
          </ThemedText>
        </View>

        <View className="gap-4 rounded-2xl bg-neutral-100 p-4">
          <TransferDetailRow
            {...shown}
            label={t("withdrawToWallet.confirm.withdrawalAmount")}
            value={shownAmount}
          />
          {cost && (
            <>
              <TransferDetailRow
                {...shown}
                label={t("withdrawToWallet.confirm.tokenInitialiseFee")}
                value={formatUsdValueOrPlaceholder(cost.feeUsd)}
                rightElement={
                  <InlineTooltip
                    side="bottom"
                    trigger={<IcInfo width={16} height={16} className="text-neutral-600" />}
                  >
                    <Text>{t("withdrawToWallet.confirm.tokenInitialiseFeeTooltip")}</Text>
                  </InlineTooltip>
                }
              />
              <TransferDetailRow
                {...shown}
                label={t("withdrawToWallet.confirm.actualAmountReceived")}
                value={
                  <>
                    {cost.received} {tokenSymbol}
                    {cost.receivedUsd !== undefined && (
                      <ThemedText type="Body/SM/Regular" className="text-neutral-600">
                        {`\n≈ ${formatUsdValueOrPlaceholder(cost.receivedUsd)}`}
                      </ThemedText>
                    )}
                  </>
                }
              />
            </>
          )}
          <TransferDetailRow
            {...shown}
            label={t("withdrawToWallet.confirm.network")}
            value={network}
            leftElement={
              <View
                className={cn("size-2 rounded-full", isSolana ? "bg-[#8338ec]" : "bg-info-500")}
              />
            }
          />
          <View className="flex-row items-end gap-3">
            <View className="flex-1">
              <TransferDetailRow
                {...shown}
                label={t("withdrawToWallet.confirm.walletAddress")}
                value={walletAddress}
              />
            </View>
            <CopyButton
              text={walletAddress}
              className="bg-neutral-200"
              iconClassName="text-neutral-900"
            />
          </View>
        </View>

        <View className="gap-2">
          <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-700">
            {t("withdrawToWallet.confirm.warningMessage", { amount: shownAmount, network })}
          </ThemedText>
          {!!problem && (
            <ThemedText role="alert" type="Body/SM/Regular" className="leading-5 text-error-700">
              {problem}
            </ThemedText>
          )}
        </View>

        <View className="flex-row gap-3">
          <Button
            variant="secondary"
            size="lg"
            disabled={isSubmitting}
            onPress={cancel}
            className="flex-1 bg-neutral-200 px-2"
          >
            <Text className="text-neutral-900">{t("common.cancel")}</Text>
          </Button>
          <LoaderButton
            size="lg"
            disabled={isBlocked}
            loading={isLoading && !isUnchecked}
            showChildrenOnLoading
            onPress={() => void confirm()}
            className="flex-1 bg-neutral-900 px-2"
          >
            <Text>
              {t(`withdrawToWallet.confirm.${isSubmitting ? "processing" : "confirmButton"}`)}
            </Text>
          </LoaderButton>
        </View>
      </View>
    </Sheet>
  );
}

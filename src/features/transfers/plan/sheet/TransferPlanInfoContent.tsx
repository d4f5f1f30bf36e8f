import { View } from "react-native";
import { lt, plus, round } from "@/i18n/format";
import { formatUsdValueOrPlaceholder } from "@/i18n/money";
import { useTranslation } from "@/i18n/i18n";
import { getTokenIcon } from "@/i18n/tokens";
import { Button } from "@/ui/Button";
import { IcInfo } from "@/ui/icons/icInfo";
import { Image } from "@/ui/Image";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Separator } from "@/ui/Separator";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { Tooltip, TooltipContent, TooltipTrigger } from "@/ui/Tooltip";
import { useSolanaAtaFee } from "../../ataFee/useSolanaAtaFee";
import type { PendingTransferInfo } from "../model";
import { ChainPairDisplay } from "./ChainPairDisplay";
import { chainNameOf } from "./progressTexts";

interface TransferPlanInfoContentProps {
  info: PendingTransferInfo;
  onConfirm: () => void;
  onCancel: () => void;
  isConfirming?: boolean | undefined;
  disableConfirm?: boolean | undefined;
  disableMessage?: string | undefined;
}

/** Shows a move with its fees and asks for confirmation. */
export function TransferPlanInfoContent({
  info,
  onConfirm,
  onCancel,
  isConfirming = false,
  disableConfirm = false,
  disableMessage,
}: TransferPlanInfoContentProps) {
  const { t } = useTranslation();
  const { amountDisplay: amount, fee, transferType } = info;
  const isFast = transferType === "fast";
  const chains = {
    sourceChain: chainNameOf(info.sourceChain, t),
    destChain: chainNameOf(info.destChain, t),
  };
  const label = info.context?.params?.label ?? info.contextLabel;

  const { needsAtaCreation, ataRentFeeUsd, actualAmountReceived, isLoading, isError } =
    useSolanaAtaFee({
      chainType: info.destChain,
      tokenSymbol: "USDC",
      amountUsd: amount,
    });
  const isTooLittle = needsAtaCreation && lt(amount, 1);
  // Until the token account has been checked, neither the fee nor the minimum amount is known.
  const isBlocked = disableConfirm || isTooLittle || isLoading;
  const reason =
    disableMessage ??
    (isTooLittle ? t("transferPlan.amountTooLowForAta") : undefined) ??
    (isError ? t("p2pTransfer.confirm.checkFailed") : undefined);

  return (
    <View className="gap-4">
      <View className="gap-1">
        <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
          {t("transferPlan.info.description", chains)}
        </ThemedText>
        <ThemedText type="Body/MD/Semi-bold" className="mt-2 leading-6 text-neutral-900">
          {t("transferPlan.info.movingAmount", { amount, ...chains })}
        </ThemedText>
        <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
          {t(isFast ? "transferPlan.info.type.fast" : "transferPlan.info.type.standard")}
        </ThemedText>
      </View>
      <ChainPairDisplay sourceChain={info.sourceChain} destChain={info.destChain} />
      <View className="gap-3 rounded-2xl bg-neutral-100 p-4">
        <View className="flex-row items-center gap-3">
          <Image source={getTokenIcon("USDC") ?? undefined} className="size-10" />
          <View className="flex-1">
            <Explained
              label={t("transferPlan.info.youPay")}
              explanation={t("transferPlan.info.moveFee", { fee })}
            />
            <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
              {t("transferPlan.info.totalWithFees")}
            </ThemedText>
          </View>
          <Figure text={`${isFast && fee ? round(plus(amount, fee)) : amount} USDC`} />
        </View>
        {!!label && (
          <ThemedText type="Body/SM/Regular" className="text-neutral-700">
            {label}
          </ThemedText>
        )}
        {needsAtaCreation && (
          <>
            <Separator />
            <View className="flex-row items-center justify-between gap-3">
              <Explained
                label={t("transferPlan.tokenInitialiseFee")}
                explanation={t("transferPlan.tokenInitialiseFeeTooltip")}
              />
              <Figure text={formatUsdValueOrPlaceholder(ataRentFeeUsd)} />
            </View>
            <View className="flex-row items-center justify-between gap-3">
              <ThemedText type="Body/SM/Regular" className="text-neutral-700">
                {t("transferPlan.actualAmountReceived")}
              </ThemedText>
              <Figure text={formatUsdValueOrPlaceholder(actualAmountReceived)} />
            </View>
          </>
        )}
      </View>
      <SheetFooter reason={isBlocked ? reason : undefined}>
        <View className="flex-row gap-3">
          <Button
            size="lg"
            variant="secondary"
            className="flex-1 bg-neutral-200 px-2"
            disabled={isConfirming}
            onPress={onCancel}
          >
            <Text className="text-neutral-900">{t("common.cancel")}</Text>
          </Button>
          <Button
            size="lg"
            className="flex-1 bg-neutral-900 px-2"
            disabled={isConfirming || isBlocked}
            aria-busy={isConfirming}
            onPress={onConfirm}
          >
            <Text>
              {t(isConfirming ? "transferPlan.info.confirming" : "transferPlan.info.confirm")}
            </Text>
          </Button>
        </View>
      </SheetFooter>
    </View>
  );
}

function Figure({ text }: { text: string }) {
  return (
    <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
      {text}
    </ThemedText>
  );
}

/** A label with an info tooltip. */
function Explained({ label, explanation }: { label: string; explanation: string }) {
  return (
    <Tooltip>
      <TooltipTrigger className="flex-row items-center gap-1 self-start">
        <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
          {label}
        </ThemedText>
        <IcInfo width={16} height={16} className="text-neutral-600" />
      </TooltipTrigger>
      <TooltipContent side="bottom">
        <Text>{explanation}</Text>
      </TooltipContent>
    </Tooltip>
  );
}

import type { ReactNode } from "react";
import { View } from "react-native";
import { handleOpenInBrowser } from "@/core/browser";
import { truncateHash } from "@/core/text";
import { SectionBand } from "@/features/accounts/txDetail/TxDetailInfoRow";
import { useTranslation } from "@/i18n/i18n";
import { CopyButton } from "@/ui/CopyButton";
import { CheckCircle } from "@/ui/icons/checkCircle";
import { CloseCircleFill } from "@/ui/icons/closeCircleFill";
import { IcExternalLink } from "@/ui/icons/icExternalLink";
import { IcInfo } from "@/ui/icons/icInfo";
import { LiveRegion } from "@/ui/LiveRegion";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { IconButton } from "../IconButton";
import {
  isUnsuccessful,
  type OnramperIntentStatus,
  type OnramperTransactionStatus,
} from "../intents/model";
import { describeTrade } from "./describeTrade";
import { useShowProviderInfo } from "./providerSheet";

/** `text` is English in every language. */
const statusConfigs = {
  success: {
    icon: <CheckCircle width={16} height={16} className="text-success-700" />,
    label: "onramper.detail.statusSuccess",
    color: "text-success-700",
    text: "Success",
    message: undefined,
  },
  failed: {
    icon: <CloseCircleFill width={16} height={16} className="text-error-500" />,
    label: "onramper.detail.statusFailed",
    color: "text-error-700",
    text: "Failed",
    message: "onramper.detail.messageFailed",
  },
  processing: {
    icon: <Spinner size={16} className="opacity-60" />,
    label: "onramper.detail.statusProcessing",
    color: "text-neutral-600",
    text: "Processing",
    message: "onramper.detail.messageProcessing",
  },
} as const;

function getStatusConfig(status: OnramperIntentStatus) {
  if (status === "completed") return statusConfigs.success;
  return isUnsuccessful(status) ? statusConfigs.failed : statusConfigs.processing;
}

export function OnramperDetailContent({
  transactionStatus: { transactionId, onramperResponse },
  message,
}: {
  transactionStatus: OnramperTransactionStatus;
  /** Stands in place of the status's own. */
  message?: string | undefined;
}) {
  const { t } = useTranslation();
  const showProviderInfo = useShowProviderInfo();
  const { walletAddress, transactionHash } = onramperResponse;
  const { amount, fiat, provider, paymentMethod, wallet, explorerUrl } =
    describeTrade(onramperResponse);
  const status = getStatusConfig(onramperResponse.status ?? "new");
  return (
    <View>
      <View className="items-center gap-2 px-4 pb-8 pt-6">
        <ThemedText type="Heading/MD/Semi-bold" className="text-center text-neutral-900">
          {amount}
        </ThemedText>
        {!!fiat && (
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            {fiat}
          </ThemedText>
        )}
        <LiveRegion says={t(status.label)} className="flex-row items-center gap-1.5">
          {status.icon}
          <ThemedText type="Body/SM/Semi-bold" className={status.color}>
            {t(status.label)}
          </ThemedText>
        </LiveRegion>
      </View>
      <SectionBand />
      <View className="px-4 py-3">
        <OnramperDetailInfoRow
          label={t("onramper.detail.provider")}
          value={provider}
          labelTrailing={
            <IconButton
              icon={IcInfo}
              label={t("onramper.providerSheet.title")}
              onPress={showProviderInfo}
            />
          }
        />
        {!!paymentMethod && (
          <OnramperDetailInfoRow label={t("onramper.detail.paymentMethod")} value={paymentMethod} />
        )}
        {!!transactionId && (
          <OnramperDetailInfoRow
            label={t("onramper.detail.transactionId")}
            value={truncateHash(String(transactionId))}
            valueTrailing={<Copy text={String(transactionId)} />}
          />
        )}
        {!!walletAddress && (
          <OnramperDetailInfoRow
            label={t("onramper.detail.walletAddress")}
            value={wallet}
            valueTrailing={<Copy text={walletAddress} />}
          />
        )}
        {!!transactionHash && (
          <OnramperDetailInfoRow
            label={t("onramper.detail.txHash")}
            value={truncateHash(transactionHash)}
            valueTrailing={
              explorerUrl ? (
                <IconButton
                  icon={IcExternalLink}
                  label={t("onramper.detail.viewInExplorer")}
                  onPress={() => void handleOpenInBrowser(explorerUrl)}
                />
              ) : (
                <Copy text={transactionHash} />
              )
            }
          />
        )}
        <OnramperDetailInfoRow label={t("onramper.detail.status")} value={status.text} />
        {status.message && (
          <View className="mt-3 rounded-2xl bg-neutral-100 p-4">
            <ThemedText type="Body/SM/Regular" className="text-center leading-5 text-neutral-700">
              {message ?? t(status.message)}
            </ThemedText>
          </View>
        )}
      </View>
    </View>
  );
}

function Copy({ text }: { text: string }) {
  return (
    <CopyButton
      text={text}
      position="bottom"
      className="-my-3 size-11 bg-transparent px-0"
      iconClassName="size-4 text-neutral-700"
    />
  );
}

interface InfoRowProps {
  label: string;
  value: string | undefined;
  labelTrailing?: ReactNode;
  valueTrailing?: ReactNode;
}

function OnramperDetailInfoRow({ label, value, labelTrailing, valueTrailing }: InfoRowProps) {
  // The negative margins take up the empty part of the icons' touch targets.
  return (
    <View className="min-h-11 flex-row items-center py-[7px]">
      <ThemedText type="Body/SM/Regular" className="text-neutral-600">
        {label}
      </ThemedText>
      {labelTrailing && <View className="-ml-2">{labelTrailing}</View>}
      <ThemedText type="Body/SM/Regular" className="ml-4 flex-1 text-right text-neutral-900">
        {value}
      </ThemedText>
      {valueTrailing && <View className="-ml-1.5 -mr-3.5">{valueTrailing}</View>}
    </View>
  );
}

import { useRouter } from "expo-router";
import { View } from "react-native";
import { type Logger } from "@/core/logger";
import { handleOpenInBrowser } from "@/core/browser";
import { useTranslation } from "@/i18n/i18n";
import { SuccessTick } from "@/ui/SuccessTick";
import { IcExternalLink } from "@/ui/icons/icExternalLink";
import { TimeClock } from "@/ui/icons/timeClock";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { Pressable } from "@/ui/Pressable";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { getBlockExplorerTxUrl, type ChainId } from "../chains";

interface ResultViewProps {
  title: string;
  text: string;
  trackStatus: string;
  /** False takes the place of title and text: nobody knows yet whether the payment has reached the chain. */
  isAccepted: boolean;
  /** Without it there is nothing to track. */
  txHash: string;
  chainId: ChainId;
  log: Logger;
}

/** Tells that a payment is on its way, and leads back to the account. */
export function ResultView({
  title,
  text,
  trackStatus,
  isAccepted,
  txHash,
  chainId,
  log,
}: ResultViewProps) {
  const { t } = useTranslation();
  const router = useRouter();

  const track = () => {
    const url = getBlockExplorerTxUrl(chainId, txHash);
    if (url) void handleOpenInBrowser(url);
    else log.warn("No block explorer URL available", { chainId, txHash });
  };
  return (
    <SafeArea className="bg-background">
      <NavigationHeader onPress={() => router.dismissTo("/account/account-detail")} />
      <View className="flex-1 items-center justify-center gap-3 px-8 pb-14 pt-4">
        <View className="mb-5">
          {isAccepted ? (
            <SuccessTick />
          ) : (
            <View className="size-20 items-center justify-center rounded-full bg-warning-100">
              <TimeClock width={40} height={40} className="text-warning-700" />
            </View>
          )}
        </View>
        <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-center">
          {isAccepted ? title : t("p2pTransfer.checking.title")}
        </ThemedText>
        <ThemedText className="max-w-80 text-center leading-6 text-neutral-600">
          {isAccepted ? text : t("p2pTransfer.checking.description")}
        </ThemedText>
        {!!txHash && (
          <Pressable
            role="link"
            onPress={track}
            className="mt-1 h-12 flex-row items-center gap-2 px-4 active:opacity-60"
          >
            <ThemedText type="Body/MD/Semi-bold" className="text-primary-700">
              {trackStatus}
            </ThemedText>
            <IcExternalLink width={18} height={18} className="text-primary-700" />
          </Pressable>
        )}
      </View>
    </SafeArea>
  );
}

import { View } from "react-native";
import { formatRelativeDateTime } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { IcWallet } from "@/ui/icons/icWallet";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { useLocalDay } from "@/ui/useLocalDay";
import { isUnsuccessful, type OnramperIntent, type OnramperIntentStatus } from "../intents/model";
import { describeIntent } from "./rows";

const labels = {
  new: "statusNew",
  pending: "statusProcessing",
  paid: "statusProcessing",
  completed: "statusCompleted",
  failed: "statusFailed",
  canceled: "statusCanceled",
  refunded: "statusFailed",
} as const;

/** A status that the provider adds later reads as "New". */
const getStatusLabel = (status: OnramperIntentStatus) =>
  `onramper.history.${labels[status] ?? labels.new}` as const;

function getStatusColor(status: OnramperIntentStatus) {
  if (status === "completed") return "text-success-700";
  return isUnsuccessful(status) ? "text-error-700" : "text-neutral-600";
}

export function IntentListItem({
  intent,
  onPress,
}: {
  intent: OnramperIntent;
  onPress: () => void;
}) {
  const { t } = useTranslation();
  useLocalDay();
  const { isSale, status, symbol, amount, time } = describeIntent(intent);
  return (
    <Pressable
      role="button"
      onPress={onPress}
      className="flex-row items-center gap-3 py-4 active:opacity-70"
    >
      <View className="size-8 items-center justify-center rounded-full bg-neutral-100">
        <IcWallet width={16} height={16} className="text-neutral-700" />
      </View>
      <View className="flex-1 gap-1">
        <View className="flex-row items-center gap-2">
          <ThemedText
            type="Body/SM/Semi-bold"
            numberOfLines={1}
            className="flex-1 text-neutral-900"
          >
            {t(isSale ? "onramper.typeOfframp" : "onramper.typeOnramp")} {symbol}
          </ThemedText>
          <ThemedText type="Body/SM/Semi-bold" className="min-w-[70px] text-right text-neutral-900">
            {amount}
          </ThemedText>
        </View>
        <View className="flex-row items-center gap-2">
          <ThemedText type="Body/XSM/Regular" className="flex-1 text-neutral-600">
            {formatRelativeDateTime(time)}
          </ThemedText>
          <ThemedText type="Body/XSM/Regular" className={getStatusColor(status)}>
            {t(getStatusLabel(status))}
          </ThemedText>
        </View>
      </View>
      <ChevronRight width={12} height={12} className="text-neutral-600" />
    </Pressable>
  );
}

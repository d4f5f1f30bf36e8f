import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { IcTicketBold } from "@/ui/icons/icTicketBold";
import { ThemedText } from "@/ui/ThemedText";

export function EntriesBadge({ count }: { count: number }) {
  const { t } = useTranslation();
  return (
    <View className="flex-row items-center gap-1 rounded-full border border-neutral-300 bg-white px-2 py-0.5">
      <IcTicketBold className="size-3.5 text-play-to" />
      <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-900">
        {t("fridayDraw.earnMore.entriesBadge", { count })}
      </ThemedText>
    </View>
  );
}

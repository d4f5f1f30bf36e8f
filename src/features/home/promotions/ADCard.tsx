import { View } from "react-native";
import { Treasure } from "@/features/ambassador/widgets/illustrations";
import { useTranslation } from "@/i18n/i18n";
import { ArrowRight } from "@/ui/icons/arrowRight";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

/** Promotes the missions. Its arrow is only drawn: the whole card is the press target. */
export function ADCard({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation("home");
  return (
    <Pressable
      role="button"
      onPress={() => onPress()}
      className="h-[343px] overflow-hidden rounded-2xl bg-neutral-900 p-4 active:opacity-90"
    >
      <View className="absolute -bottom-28 -right-12 size-[360px] rounded-full bg-play-to opacity-20" />
      <View className="absolute bottom-4 right-8">
        <Treasure size={207} />
      </View>
      <ThemedText
        type="Heading/SM/Semi-bold"
        maxFontSizeMultiplier={1.2}
        className="min-h-[57px] max-w-[311px] text-white"
      >
        {t("completeMissionTitle")}
      </ThemedText>
      <ThemedText
        type="Body/SM/Regular"
        maxFontSizeMultiplier={1.2}
        className="w-[189px] leading-5 text-white"
      >
        {t("exchangeTitle")}
      </ThemedText>
      <View className="absolute bottom-4 right-4 h-12 w-[62px] items-center justify-center rounded-lg bg-white">
        <ArrowRight className="size-4 text-neutral-900" />
      </View>
    </Pressable>
  );
}

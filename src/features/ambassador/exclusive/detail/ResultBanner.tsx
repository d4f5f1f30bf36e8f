import { View } from "react-native";
import { EmptyGift, OpenGift } from "@/features/luckydraw/illustrations/gifts";
import { Caption } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import type { ExclusiveReward } from "../model";
import { usePrizeTexts } from "../usePrizeTexts";
import { prizeOf } from "../wonPrize";

export function ExclusiveDaverizuzResultBanner({ reward }: { reward?: ExclusiveReward | null }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  return (
    <View className="items-center gap-2">
      {reward ? <OpenGift size={88} /> : <EmptyGift size={88} />}
      <ThemedText type="Heading/XSM/Semi-bold" className="text-center text-neutral-900">
        {t(reward ? "congratsWon" : "noPrize.message")}
      </ThemedText>
      {reward && <RewardAmountDisplay reward={reward} />}
    </View>
  );
}

function RewardAmountDisplay({ reward }: { reward: ExclusiveReward }) {
  const { t } = useTranslation("fridayDraw.prizeResult");
  const prize = prizeOf(reward);
  const { figure, worth } = usePrizeTexts(prize);
  return (
    <View className="items-center">
      <ThemedText type="Heading/LG/Semi-bold" className="text-center text-neutral-900">
        {figure === "--" ? figure : `+${figure}`}
      </ThemedText>
      {worth !== null && (
        <ThemedText type="Body/SM/Regular" className="text-neutral-600">
          ≈ {worth}
        </ThemedText>
      )}
      {prize.isEntries && <Caption>{t("entriesWait")}</Caption>}
    </View>
  );
}

import { View } from "react-native";
import type { FridayDrawSlotDisplayStatus } from "@/features/fridaydraw/series/series";
import { useTranslation } from "@/i18n/i18n";
import { InfoTip } from "@/ui/InfoTip";
import { ThemedText } from "@/ui/ThemedText";
import { GiftPicture } from "./artwork";
import { ActionButton } from "./CardButton";
import { CardCountdown } from "./CardCountdown";
import {
  Caption,
  CardBadge,
  CardBody,
  CardFrame,
  CardTitle,
  expiredBadge,
  limitedScale,
  PictureColumn,
  upcomingBadge,
} from "./CardFrame";
import { PlaceholderCard } from "./PlaceholderCard";
import { PrizeBlock } from "./PrizeBlock";
import { useDrawCard, type DrawCardProps } from "./useDrawCard";

const tones = { active: "dark", coming_soon: "blue", expired: "gray" } as const;

function StatusBadge({ status }: { status: FridayDrawSlotDisplayStatus }) {
  const { t } = useTranslation("fridayDraw.card");
  switch (status) {
    case "active":
      return <CardBadge label={t("active")} ground="rgba(255, 190, 11, 0.2)" ink="#FFBE0B" />;
    case "coming_soon":
      return <CardBadge label={t("upcoming")} {...upcomingBadge} />;
    case "expired":
      return <CardBadge label={t("expired")} {...expiredBadge} />;
    default:
      return null;
  }
}

/** One ordinary draw of a series. */
export function SeriesCard({ slot, expanded = false }: DrawCardProps) {
  const card = useDrawCard("series", slot, expanded);
  const { displayStatus } = slot;
  if (displayStatus === "placeholder") return <PlaceholderCard slot={slot} expanded={expanded} />;

  const tone = tones[displayStatus];
  const button = <ActionButton action={card.action} onPress={card.onPress} expanded={expanded} />;
  return (
    <CardFrame onPress={card.onPress} className="flex-1 flex-row bg-white">
      <PictureColumn tone={tone} badge={<StatusBadge status={displayStatus} />}>
        <GiftPicture tone={tone} size={expanded ? 133 : 74} />
      </PictureColumn>
      <CardBody expanded={expanded}>
        <CardTitle title={card.title} onPress={card.onPress} onInfo={card.showRules} />
        {expanded ? (
          <>
            <PrizeBlock {...card.prize} expanded className="max-w-[176px]" />
            {card.hasJoined && <Entries card={card} isMultiSlot={slot.totalSlots !== 1} />}
            {button}
          </>
        ) : (
          <View className="flex-row items-center gap-1">
            <PrizeBlock {...card.prize} expanded={false} className="flex-1" />
            {button}
          </View>
        )}
        <CardCountdown
          endAt={card.isOver ? undefined : slot.campaign?.endAt}
          color={displayStatus === "coming_soon" ? upcomingBadge.ground : undefined}
        />
      </CardBody>
    </CardFrame>
  );
}

function Entries({
  card,
  isMultiSlot,
}: {
  card: ReturnType<typeof useDrawCard>;
  isMultiSlot: boolean;
}) {
  const { t } = useTranslation("fridayDraw.card");
  return (
    <View className="max-w-full">
      <Caption>{t(card.isOver ? "youEarned" : "youHave")}</Caption>
      <View className="flex-row items-center gap-1">
        <ThemedText {...limitedScale} type="Heading/XSM/Semi-bold" className="text-neutral-900">
          {card.entries}
        </ThemedText>
        {!card.isOver && isMultiSlot && (
          <InfoTip label={t("entries")} content={t("entriesTooltip")} />
        )}
      </View>
      {card.isRunning && <Caption>{t("winningRate", { rate: `${card.winningPercent}%` })}</Caption>}
      {card.isOver && isMultiSlot && <Caption>{t("addedToGrand")}</Caption>}
    </View>
  );
}

import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import { GrandArtwork } from "./artwork";
import { ActionButton } from "./CardButton";
import { CardCountdown } from "./CardCountdown";
import {
  Caption,
  CardBadge,
  CardFrame,
  CardTitle,
  expiredBadge,
  limitedScale,
  upcomingBadge,
} from "./CardFrame";
import { PlaceholderCard } from "./PlaceholderCard";
import { PrizeBlock } from "./PrizeBlock";
import { useDrawCard, type DrawCardProps } from "./useDrawCard";

const badges = {
  coming_soon: { text: "comingSoon", ...upcomingBadge },
  active: { text: "active", ground: "#FFBE0B", ink: "#212529" },
  expired: { text: "expired", ...expiredBadge },
} as const;

function GrandStatusBadge({ status }: { status: keyof typeof badges }) {
  const { t } = useTranslation("fridayDraw.card");
  const { text, ...colours } = badges[status];
  return <CardBadge label={t(text)} {...colours} />;
}

/** The grand prize draw, which ends a series of four. */
export function GrandCard({ slot, expanded = false }: DrawCardProps) {
  const { t } = useTranslation("fridayDraw.card");
  const card = useDrawCard("grand", slot, expanded);
  const { displayStatus } = slot;
  if (displayStatus === "placeholder") return <PlaceholderCard slot={slot} expanded={expanded} />;

  const hasBegun = card.isRunning || card.isOver;
  const title = (
    <CardTitle
      onDark
      title={card.title}
      onPress={card.onPress}
      onInfo={hasBegun ? card.showRules : undefined}
    />
  );
  const button = (
    <ActionButton onDark action={card.action} onPress={card.onPress} expanded={expanded} />
  );
  const countdown = hasBegun && (
    <CardCountdown
      onDark
      centred={expanded}
      endAt={card.isRunning ? slot.campaign?.endAt : undefined}
      color={expanded ? "#F3F9FF" : "#FFFFFF"}
    />
  );

  return (
    <CardFrame onPress={card.onPress} className="flex-1 bg-neutral-900">
      <GrandArtwork expanded={expanded} />
      {expanded ? (
        <View className="flex-1 items-center justify-between px-4 py-3">
          <View className="max-w-full items-center gap-1.5">
            <GrandStatusBadge status={displayStatus} />
            {title}
          </View>
          <PrizeBlock {...card.prize} symbol={null} expanded onDark className="items-center" />
          <View className="items-center">
            <View className="flex-row flex-wrap items-baseline justify-center">
              <Caption onDark>{t("totalEntriesGrand")}</Caption>
              <ThemedText {...limitedScale} type="Body/SM/Semi-bold" className="text-white">
                {card.entries}
              </ThemedText>
            </View>
            {card.isRunning && card.hasJoined && (
              <Caption onDark>{t("topWinningRate", { rate: card.winningPercent })}</Caption>
            )}
          </View>
          <View className="h-8 self-stretch">{button}</View>
          <View className="min-h-9">{countdown}</View>
        </View>
      ) : (
        <View className="flex-1 justify-between px-4 pb-3 pt-3.5">
          {title}
          <View className="flex-row items-center gap-1">
            <PrizeBlock {...card.prize} symbol={null} expanded={false} onDark className="flex-1" />
            {button}
          </View>
          <View className="min-h-9">{countdown}</View>
        </View>
      )}
    </CardFrame>
  );
}

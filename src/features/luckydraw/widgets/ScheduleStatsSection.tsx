import { View } from "react-native";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { IcCog } from "@/ui/icons/icCog";
import { IcGift } from "@/ui/icons/icGift";
import { IcKidBoy } from "@/ui/icons/icKidBoy";
import { type IconComponent } from "@/ui/icons/icon";
import { SingleManActionsAdd } from "@/ui/icons/singleManActionsAdd";
import { ThemedText } from "@/ui/ThemedText";

interface ScheduleStatsSectionProps {
  isOwner: boolean;
  winnerSlots: number;
  joinedCount: number;
  maxJoinCount?: number | null | undefined;
  /** Both dollar values are null without a price. */
  prizePoolUsd: string | null;
  totalRewardsGivenUsd: string | null;
  totalWinners: number;
  /** Hides the two totals before the draw has started. */
  showPlaceholder?: boolean;
}

export function ScheduleStatsSection({
  isOwner,
  winnerSlots,
  joinedCount,
  maxJoinCount,
  prizePoolUsd,
  totalRewardsGivenUsd,
  totalWinners,
  showPlaceholder = false,
}: ScheduleStatsSectionProps) {
  const limit = maxJoinCount && maxJoinCount > 0 ? ` / ${maxJoinCount.toLocaleString()}` : "";
  return (
    <View className="gap-2">
      {isOwner && (
        <View className="flex-row gap-1 rounded-2xl bg-neutral-100 px-2 py-4">
          <Figure icon={IcCog} label="Winner slots" value={winnerSlots.toLocaleString()} />
          <Figure
            icon={SingleManActionsAdd}
            label="Total joined"
            value={joinedCount.toLocaleString() + limit}
          />
          <Figure
            icon={IcGift}
            label="Prize pool"
            value={formatUsdValueOrPlaceholder(prizePoolUsd)}
          />
        </View>
      )}
      <View className="flex-row gap-2">
        <Figure
          isCard
          icon={IcKidBoy}
          label="Total winners"
          value={showPlaceholder ? "--" : totalWinners.toLocaleString()}
        />
        <Figure
          isCard
          icon={IcGift}
          label="Total rewards given"
          value={formatUsdValueOrPlaceholder(showPlaceholder ? null : totalRewardsGivenUsd)}
        />
      </View>
    </View>
  );
}

interface FigureProps {
  icon: IconComponent;
  label: string;
  value: string;
  isCard?: boolean;
}

function Figure({ icon: Icon, label, value, isCard = false }: FigureProps) {
  return (
    <View
      accessible
      className={`flex-1 items-center gap-1 ${isCard ? "rounded-2xl bg-neutral-100 px-2 py-4" : ""}`}
    >
      <Icon className="size-5 text-play-to" />
      <ThemedText type="Body/XSM/Regular" className="text-center text-neutral-700">
        {label}
      </ThemedText>
      <ThemedText
        type={isCard ? "Heading/SM/Semi-bold" : "Heading/XSM/Semi-bold"}
        className="text-center text-neutral-900"
      >
        {value}
      </ThemedText>
    </View>
  );
}

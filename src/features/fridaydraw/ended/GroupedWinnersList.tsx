import { useMemo, type ReactNode } from "react";
import { View } from "react-native";
import { IconTitle } from "@/features/luckydraw/widgets/CollapsibleSection";
import { useTranslation } from "@/i18n/i18n";
import { joinTexts } from "@/i18n/joinTexts";
import { getTokenIcon } from "@/i18n/tokens";
import { Avatar } from "@/ui/Avatar";
import { RewardStars } from "@/ui/icons/rewardStars";
import { Image } from "@/ui/Image";
import { PagedList } from "@/ui/PagedList";
import { ThemedText } from "@/ui/ThemedText";
import { resolveI18nName } from "../campaign";
import type { FridayDrawPrizeTier } from "../model";
import { useGroupedResults } from "../queries";
import type { FridayDrawResultGroup, FridayDrawWinnerItem } from "../replies";
import { describeReward, useRewardToken } from "../reveal/reward";
import { medalOf } from "../widgets/medals";
import { claimedOf, winnerLinesOf } from "./winnerLines";

interface GroupedWinnersListProps {
  campaignId: string;
  campaignName: string;
  chainType: string;
  header: ReactNode;
  onRefresh: () => unknown;
}

/** The winners by tier. There may be thousands, so this is the screen's scroller. */
export function GroupedWinnersList({
  campaignId,
  campaignName,
  chainType,
  header,
  onRefresh,
}: GroupedWinnersListProps) {
  const { t } = useTranslation("fridayDraw.ended");
  const query = useGroupedResults(campaignId);
  const groups = query.data?.groups;
  const lines = useMemo(() => winnerLinesOf(groups ?? []), [groups]);
  const totalClaimed = groups?.flatMap(claimedOf).length ?? "--";
  const totalWinners = groups?.reduce((sum, { prizeTier }) => sum + prizeTier.winners, 0) ?? "--";

  return (
    <PagedList
      query={query}
      items={lines}
      gap={8}
      keyExtractor={({ id }) => id}
      getItemType={({ winner }) => (winner ? "winner" : "tier")}
      renderItem={({ group, winner }) =>
        winner ? (
          <WinnerRow winner={winner} tier={group.prizeTier} chainType={chainType} />
        ) : (
          <TierHeading group={group} />
        )
      }
      onRefresh={onRefresh}
      header={
        <View className="gap-6 pb-2 pt-2">
          {header}
          <IconTitle
            icon={RewardStars}
            title={`${joinTexts([campaignName, t("winnersTitle")])} (${totalClaimed}/${totalWinners})`}
          />
        </View>
      }
      skeleton={<Notice text={t("loadingWinners")} />}
      empty={<Notice text={t("noWinnersYet")} />}
    />
  );
}

const Notice = ({ text }: { text: string }) => (
  <View className="h-[120px] items-center justify-center rounded-2xl bg-neutral-100">
    <ThemedText type="Body/SM/Regular" className="text-neutral-700">
      {text}
    </ThemedText>
  </View>
);

function TierHeading({ group }: { group: FridayDrawResultGroup }) {
  const tier = group.prizeTier;
  return (
    <View className="flex-row items-center gap-2 pt-2">
      <ThemedText aria-hidden>{medalOf(tier.rankIndex)}</ThemedText>
      <ThemedText type="Body/SM/Semi-bold" className="flex-1 text-neutral-900">
        {`${resolveI18nName(tier)}(${claimedOf(group).length}/${tier.winners})`}
      </ThemedText>
    </View>
  );
}

interface WinnerRowProps {
  winner: FridayDrawWinnerItem;
  tier: FridayDrawPrizeTier;
  chainType: string;
}

/** A winner stays unnamed until the prize is claimed. */
function WinnerRow({ winner, tier, chainType }: WinnerRowProps) {
  const { t } = useTranslation();
  const token = useRewardToken(tier.tokenPresentation, tier.tokenAddress, chainType);
  const { isStable, amount, worth } = describeReward(winner.rewardAmount, token);
  const dollars = isStable ? amount : worth;
  const tokenIcon = token && getTokenIcon(token.symbol);
  const name = winner.username || t("common.anonymous");
  return (
    <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-3">
      <View>
        {winner.claimedAt ? (
          <Avatar src={winner.avatar} fallback={name} />
        ) : (
          <Avatar fallback="?" fallbackBgClassName="bg-neutral-800" />
        )}
        {tokenIcon !== null && (
          <View className="absolute -bottom-1 -right-1 rounded-full bg-neutral-100 p-0.5">
            <Image source={tokenIcon} className="size-4" />
          </View>
        )}
      </View>
      <View className="flex-1 gap-0.5">
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
          {winner.claimedAt ? name : t("fridayDraw.ended.notClaimed")}
        </ThemedText>
        {!isStable && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
            {amount}
          </ThemedText>
        )}
      </View>
      <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {dollars === null ? "--" : `+${dollars}`}
      </ThemedText>
    </View>
  );
}

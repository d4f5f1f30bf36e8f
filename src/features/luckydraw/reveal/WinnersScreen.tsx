import { View } from "react-native";
import { EmptyState } from "@/ui/EmptyState";
import { RewardStars } from "@/ui/icons/rewardStars";
import { TimeClock } from "@/ui/icons/timeClock";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import {
  isScheduledType,
  useLuckyDrawClaimData,
  type ScheduledClaimData,
} from "../claim/useLuckyDrawClaimData";
import { CoinFall } from "../illustrations/gifts";
import { useGetLuckyDrawInfo } from "../queries";
import { useWinnersData } from "../useWinnersData";
import { Chip } from "../widgets/badges";
import { IconTitle } from "../widgets/CollapsibleSection";
import { DebouncedSearchInput } from "../widgets/DebouncedSearchInput";
import { Hero } from "../widgets/Hero";
import { RulesHeader } from "../widgets/rulesSheet";
import { ScheduleStatsSection } from "../widgets/ScheduleStatsSection";
import { DrawScreen, MessageScreen } from "../widgets/screenStates";
import { WinnerItemRow } from "../widgets/WinnerItemRow";

export function WinnersScreen() {
  const { code = "" } = useRouteParams<{ code?: string }>();
  const read = useLuckyDrawClaimData({ shareCode: code });
  return (
    <DrawScreen read={read} loading={<MessageScreen text="Loading..." />}>
      {(data) =>
        isScheduledType(data) ? (
          <SafeArea
            className="bg-background"
            scrollable={false}
            edges={["top", "left", "right"]}
            header={<RulesHeader />}
          >
            <ScheduleNonWinnerView data={data} />
          </SafeArea>
        ) : (
          <MessageScreen text="Invalid lucky draw type" />
        )
      }
    </DrawScreen>
  );
}

/** The results of a scheduled draw. In spite of its name, winners see it too. */
function ScheduleNonWinnerView({ data }: { data: ScheduledClaimData }) {
  const { groupInfo, claimStatus, userLuckyDraw, formattedStartTime } = data;
  const group = useGetLuckyDrawInfo(data.shareCode);
  const { winners, query, searchQuery, setSearchQuery, keyExtractor } = useWinnersData({
    ...groupInfo,
    groupId: groupInfo.id,
    claimStatus,
    userLuckyDraw,
  });
  return (
    <PagedList
      query={query}
      items={winners}
      gap={8}
      keyExtractor={keyExtractor}
      renderItem={(item) => <WinnerItemRow item={item} />}
      onRefresh={() => Promise.all([query.refetch(), group.refetch()])}
      empty={<EmptyState title={searchQuery ? "No winners found" : "No winners yet"} />}
      header={
        <View className="gap-6 pb-3">
          <Hero illustration={<CoinFall />} title={`${data.creatorName}'s Lucky Draw\nwinners`}>
            {!!formattedStartTime && (
              <Chip tone="grey" icon={TimeClock} label={formattedStartTime} />
            )}
          </Hero>
          <ScheduleStatsSection
            isOwner={data.isOwner}
            winnerSlots={data.winnerSlots}
            joinedCount={data.joinedCount}
            maxJoinCount={data.maxJoinCount}
            prizePoolUsd={data.totalPrizeUsd}
            totalWinners={groupInfo.claimedLuckyDrawCount ?? 0}
            totalRewardsGivenUsd={data.totalClaimedRewardsUsd}
          />
          <View className="gap-3">
            <IconTitle icon={RewardStars} title="Winners" />
            <DebouncedSearchInput onSearch={setSearchQuery} placeholder="Search winners" />
          </View>
        </View>
      }
    />
  );
}

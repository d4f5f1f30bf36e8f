import { useState } from "react";
import { View } from "react-native";
import { EmptyState } from "@/ui/EmptyState";
import { TimeClock } from "@/ui/icons/timeClock";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import { creatorNameOf, formatStartTime, getDrawBadgeStatus, hasStarted } from "../drawStatus";
import { CoinFall } from "../illustrations/gifts";
import type { LuckyDrawGroup, LuckyDrawJoiner } from "../model";
import { describePrize, type PrizeToken } from "../prize";
import { itemsOf, useGetJoinersInfinite, useGetLuckyDrawInfo } from "../queries";
import { usePrizeToken } from "../useTokenDisplay";
import { useWinnersData } from "../useWinnersData";
import { Chip, DrawStatusChip } from "../widgets/badges";
import { DebouncedSearchInput } from "../widgets/DebouncedSearchInput";
import { Hero } from "../widgets/Hero";
import { RulesHeader } from "../widgets/rulesSheet";
import { ScheduleStatsSection } from "../widgets/ScheduleStatsSection";
import { ScheduleTimeline, useScheduledTimeline } from "../widgets/ScheduleTimeline";
import { DrawScreen, MessageScreen, SpinnerScreen } from "../widgets/screenStates";
import { ShareLinkBox } from "../widgets/sharing";
import { SegmentedTabs } from "../widgets/tabs";
import { WinnerItemRow } from "../widgets/WinnerItemRow";
import type { WinnerRow } from "../winners";
import { CancelDrawButton } from "./CancelDrawButton";
import { JoinerRow } from "./JoinerRow";

type Tab = "participants" | "winners";

/** A scheduled draw as its creator sees it. */
export function ScheduledDetailScreen() {
  const { code } = useRouteParams<{ code?: string }>();
  const read = useGetLuckyDrawInfo(code);
  return (
    <DrawScreen read={read}>
      {(group) =>
        group.type === "SCHEDULED" ? (
          <Detail group={group} refetch={() => read.refetch()} />
        ) : (
          <MessageScreen text="Invalid lucky draw type" />
        )
      }
    </DrawScreen>
  );
}

function Detail({ group, refetch }: { group: LuckyDrawGroup; refetch: () => unknown }) {
  const { token, isLoading } = usePrizeToken(group);
  const [tab, setTab] = useState<Tab>("participants");
  const [joinerSearch, setJoinerSearch] = useState("");
  const showsWinners = tab === "winners";
  const groupId = group.id;
  const joiners = useGetJoinersInfinite({ groupId, search: joinerSearch, enabled: !showsWinners });
  const winners = useWinnersData({ ...group, groupId, enabled: showsWinners });

  if (isLoading) return <SpinnerScreen />;

  const query = showsWinners ? winners.query : joiners;
  const search = showsWinners ? winners.searchQuery : joinerSearch;
  const setSearch = showsWinners ? winners.setSearchQuery : setJoinerSearch;

  function changeTab(next: Tab) {
    if (next === tab) return;
    setSearch("");
    setTab(next);
  }

  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      edges={["top", "left", "right"]}
      header={<RulesHeader />}
    >
      <PagedList<WinnerRow | LuckyDrawJoiner>
        query={query}
        items={showsWinners ? winners.winners : itemsOf(joiners.data)}
        gap={8}
        keyExtractor={({ id }) => id}
        getItemType={() => tab}
        renderItem={(item) =>
          "rawAmount" in item ? (
            <WinnerItemRow item={item} />
          ) : (
            <JoinerRow item={item} avatarSize="md" />
          )
        }
        onRefresh={() => Promise.all([refetch(), query.refetch()])}
        empty={<EmptyState title={`No ${tab} ${search ? "found" : "yet"}`} />}
        header={
          <View className="gap-6 pb-3">
            <Summary group={group} token={token} />
            <View className="gap-3">
              <SegmentedTabs<Tab>
                tabs={[
                  ["participants", "Participants"],
                  ["winners", "Winners"],
                ]}
                value={tab}
                onChange={changeTab}
              />
              <DebouncedSearchInput key={tab} onSearch={setSearch} placeholder={`Search ${tab}`} />
            </View>
          </View>
        }
      />
    </SafeArea>
  );
}

function Summary({ group, token }: { group: LuckyDrawGroup; token: PrizeToken | null }) {
  const { type, status, startTime } = group;
  const timeline = useScheduledTimeline(status, startTime);
  const start = formatStartTime(startTime);
  return (
    <>
      <Hero illustration={<CoinFall />} title={`${creatorNameOf(group)}'s Lucky Draw`}>
        <View className="flex-row flex-wrap justify-center gap-2">
          <DrawStatusChip status={getDrawBadgeStatus(type, status, startTime)} />
          {!!start && <Chip tone="grey" icon={TimeClock} label={start} />}
        </View>
      </Hero>
      <ScheduleStatsSection
        isOwner
        winnerSlots={group.luckydrawCount ?? 0}
        joinedCount={group.joinedCount ?? 0}
        maxJoinCount={group.maxJoinCount}
        prizePoolUsd={describePrize(token, group.totalRewards).usdValue}
        totalWinners={group.claimedLuckyDrawCount ?? 0}
        totalRewardsGivenUsd={describePrize(token, group.totalClaimedRewards).usdValue}
        showPlaceholder={!hasStarted(startTime)}
      />
      <ScheduleTimeline {...timeline} />
      {!group.joinedCount && status !== "CANCEL" && (
        <CancelDrawButton group={group} alertLanguage="en" />
      )}
      {status !== "CANCEL" && status !== "COMPLETED" && (
        <ShareLinkBox shareCode={group.shareCode} shorten />
      )}
    </>
  );
}

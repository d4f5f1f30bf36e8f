import { router, useFocusEffect } from "expo-router";
import { useBottomTabBarHeight } from "expo-router/js-tabs";
import { useCallback, useState } from "react";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import type { MyDrawsFilter, ParticipatingFilter } from "@/features/luckydraw/lists/filters";
import { LuckyDrawListItem } from "@/features/luckydraw/lists/LuckyDrawListItem";
import { ParticipatingDrawListItem } from "@/features/luckydraw/lists/ParticipatingDrawListItem";
import { useLuckyDrawManager } from "@/features/luckydraw/mine/useLuckyDrawManager";
import type { JoinedLuckyDraw, LuckyDrawGroup } from "@/features/luckydraw/model";
import { SegmentedTabs } from "@/features/luckydraw/widgets/tabs";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { IcGift } from "@/ui/icons/icGift";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { StartLuckyDraw } from "../StartLuckyDraw";
import { FilterDropdown } from "./FilterDropdown";
import {
  emptyTextOf,
  joinedDescriptions,
  MY_DRAWS_FILTER_OPTIONS,
  ownDescriptions,
  PARTICIPATING_FILTER_OPTIONS,
} from "./filters";
import { RecentClaimsStack } from "./RecentClaimsStack";
import { useParticipatingDraws } from "./useParticipatingDraws";

type Tab = "my-draws" | "participating";
type Row = LuckyDrawGroup | JoinedLuckyDraw;

/** A link may ask for the joined draws. Its parameter is then removed, so that it acts only once. */
function useActiveTab() {
  const isAsked = useRouteParams<{ tab?: string }>().tab === "participating";
  const [tab, setTab] = useState<Tab>(isAsked ? "participating" : "my-draws");
  useFocusEffect(
    useCallback(() => {
      if (!isAsked) return;
      setTab("participating");
      router.setParams({ tab: undefined });
    }, [isAsked]),
  );
  return [tab, setTab] as const;
}

function handleLuckyDrawPress(tab: Tab, { shareCode: code, type }: LuckyDrawGroup) {
  if (!code) return;
  const params = { code };
  if (tab === "participating") router.push({ pathname: "/luckydraw/claim/[code]", params });
  else if (type === "SCHEDULED") router.push({ pathname: "/luckydraw/scheduled-detail", params });
  else router.push({ pathname: "/luckydraw/[code]", params });
}

export function MyDrawsScreen() {
  useScreenTracking("My_Draws");
  const { t } = useTranslation("play");
  const [tab, setTab] = useActiveTab();
  const [ownFilter, setOwnFilter] = useState<MyDrawsFilter>("active");
  const [joinedFilter, setJoinedFilter] = useState<ParticipatingFilter>("upcoming");
  const own = useLuckyDrawManager({ filter: ownFilter });
  const joined = useParticipatingDraws({ filter: joinedFilter });
  const tabBarHeight = useBottomTabBarHeight();
  const isOwn = tab === "my-draws";

  const header = (
    <View className="pb-3 pt-2">
      <View className="gap-6">
        <StartLuckyDraw />
        <RecentClaimsStack />
      </View>
      <View className="gap-3">
        <SegmentedTabs<Tab>
          tabs={[
            ["my-draws", t("tabs.myLuckyDraws")],
            ["participating", t("tabs.participating")],
          ]}
          value={tab}
          onChange={setTab}
        />
        {isOwn ? (
          <FilterDropdown
            options={MY_DRAWS_FILTER_OPTIONS}
            selectedFilter={ownFilter}
            onSelectFilter={setOwnFilter}
          />
        ) : (
          <FilterDropdown
            options={PARTICIPATING_FILTER_OPTIONS}
            selectedFilter={joinedFilter}
            onSelectFilter={setJoinedFilter}
          />
        )}
        <ThemedText type="Body/SM/Regular" className="text-neutral-600">
          {isOwn ? ownDescriptions[ownFilter] : joinedDescriptions[joinedFilter]}
        </ThemedText>
      </View>
    </View>
  );

  const empty = (
    <EmptyState
      icon={IcGift}
      title={isOwn ? emptyTextOf(ownFilter, "lucky draws") : emptyTextOf(joinedFilter, "draws")}
    />
  );

  const renderRow = (row: Row) =>
    "group" in row ? (
      <ParticipatingDrawListItem
        item={row}
        filter={joinedFilter}
        onPress={() => handleLuckyDrawPress(tab, row.group)}
      />
    ) : (
      <LuckyDrawListItem item={row} onPress={() => handleLuckyDrawPress(tab, row)} />
    );

  return (
    <SafeArea
      scrollable={false}
      edges={["top", "left", "right"]}
      className="bg-background"
      header={<NavigationHeader type="back" title={t("myDrawsTitle")} />}
    >
      <PagedList<Row>
        query={isOwn ? own.query : joined.query}
        items={isOwn ? own.groups : joined.participatingDraws}
        keyExtractor={(row) => ("group" in row ? `joined-${row.group.id}` : row.id)}
        getItemType={(row) => ("group" in row ? "joined" : "own")}
        renderItem={renderRow}
        header={header}
        empty={empty}
        loadingMore={<Spinner size={20} />}
        onRefresh={isOwn ? own.refreshGroups : joined.refetch}
        contentContainerStyle={{ paddingBottom: tabBarHeight }}
      />
    </SafeArea>
  );
}

import { useQueryClient } from "@tanstack/react-query";
import { router, useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { InfoButton } from "@/ui/InfoButton";
import { Loaded } from "@/ui/Loaded";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { TabHeader } from "@/ui/TabHeader";
import { ThemedText } from "@/ui/ThemedText";
import { CreatorBonusCard } from "../creatorEarn/creatorBonus";
import { ambassadorKeys, useMyDashboardSummary } from "../queries";
import {
  getDashboardTimeRangeKey,
  getDashboardTimeRangeLabel,
  getDashboardTimeRangeTabs,
  isSameDashboardTimeRange,
  type DashboardTimeRange,
} from "../timeRange";
import { Pill } from "../widgets/Pill";
import { ProfileHeaderCard, TotalEarnedCard } from "./cards";
import { useShowCreatorHubInfo } from "./infoSheet";
import {
  ActivationsTile,
  CardActivitySection,
  ConversionEarningsSection,
  DaverizuzCampaignSection,
  FridayDrawCampaignSection,
  TrafficAcquisitionSection,
} from "./sections";
import { StatCard, TileRow } from "./StatCard";
import { useDashboardData } from "./useDashboardData";

const edges = ["top", "left", "right"] as const;

export function AmbassadorDashboardPage() {
  const { t } = useTranslation("ambassador.dashboard");
  const client = useQueryClient();
  const showInfo = useShowCreatorHubInfo();
  const summary = useMyDashboardSummary();

  // The tab stays mounted, so returning to it has to ask for newer figures.
  useFocusEffect(
    useCallback(() => {
      const stale = { queryKey: ambassadorKeys.all, type: "active", stale: true } as const;
      void client.refetchQueries(stale, { cancelRefetch: false });
    }, [client]),
  );

  if (summary.data?.overview.profile.isAmbassador === false) {
    return (
      <SafeArea className="bg-background" edges={edges} scrollable={false}>
        <View className="flex-1 justify-center px-6">
          <ThemedText className="text-center text-neutral-700">{t("notAmbassador")}</ThemedText>
        </View>
      </SafeArea>
    );
  }

  return (
    <SafeArea
      className="bg-neutral-100"
      edges={edges}
      header={
        <TabHeader title={t("title")}>
          <InfoButton label={t("infoSheet.title")} onPress={showInfo} />
        </TabHeader>
      }
      onRefresh={() => client.invalidateQueries({ queryKey: ambassadorKeys.dashboardSummary() })}
    >
      <Loaded read={summary} loading={<Spinner className="grow" />} none={<Dashboard />}>
        {() => <Dashboard />}
      </Loaded>
    </SafeArea>
  );
}

function Dashboard() {
  const { t } = useTranslation("ambassador.dashboard");
  const [range, setRange] = useState<DashboardTimeRange>({ kind: "month", monthOffset: 0 });
  const { displayName, inviteCode, stats } = useDashboardData(range);

  const openCreators = () =>
    router.push({
      pathname: "/ambassador/referred-users",
      params: { tab: "creators", timeRange: getDashboardTimeRangeKey(range) },
    });

  return (
    <View className="gap-6 px-4 pb-6">
      <View className="gap-3">
        <ProfileHeaderCard displayName={displayName} inviteCode={inviteCode} />
        <TotalEarnedCard
          totalEarnedCents={stats.totalEarnedCents}
          deltaPct={stats.totalEarnedDeltaPct}
        />
        <TileRow
          left={
            <StatCard
              variant="withDelta"
              title={t("totalCreators")}
              value={String(stats.creatorCount)}
              subLabel={t("totalReferredUsersSub", { count: stats.totalReferralCount })}
              onPress={openCreators}
            />
          }
          right={<ActivationsTile stats={stats} hasTooltip={false} />}
        />
        <CreatorBonusCard />
      </View>
      <TimeRangeToggle value={range} onChange={setRange} />
      <ConversionEarningsSection stats={stats} range={range} />
      <TrafficAcquisitionSection stats={stats} />
      <CardActivitySection stats={stats} />
      <DaverizuzCampaignSection stats={stats} />
      <FridayDrawCampaignSection stats={stats} />
    </View>
  );
}

interface TimeRangeToggleProps {
  value: DashboardTimeRange;
  onChange: (range: DashboardTimeRange) => void;
}

function TimeRangeToggle({ value, onChange }: TimeRangeToggleProps) {
  const { t } = useTranslation("ambassador.dashboard");
  return (
    <View role="tablist" className="flex-row gap-2">
      {getDashboardTimeRangeTabs().map((range) => (
        <Pill
          key={getDashboardTimeRangeKey(range)}
          className="grow"
          label={range.kind === "all_time" ? t("allTime") : getDashboardTimeRangeLabel(range)}
          isSelected={isSameDashboardTimeRange(range, value)}
          onPress={() => onChange(range)}
        />
      ))}
    </View>
  );
}

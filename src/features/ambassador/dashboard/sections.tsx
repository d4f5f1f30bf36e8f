import { router } from "expo-router";
import { type ReactNode } from "react";
import { View } from "react-native";
import { formatCardBalance as money } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Card } from "@/ui/icons/card";
import { IcDollarCircle } from "@/ui/icons/icDollarCircle";
import { IcGift } from "@/ui/icons/icGift";
import { type IconComponent } from "@/ui/icons/icon";
import { IcUser } from "@/ui/icons/icUser";
import { ThemedText } from "@/ui/ThemedText";
import { getDashboardTimeRangeKey, type DashboardTimeRange } from "../timeRange";
import { StatCard, TileRow, type StatCardProps } from "./StatCard";
import type { DashboardStats } from "./stats";

/** No tile has to hide its change for all time, because those figures have none. */
interface SectionProps {
  stats: DashboardStats;
}

const useTexts = () => useTranslation("ambassador.dashboard").t;

const Tile = (props: StatCardProps) => <StatCard variant="withDelta" {...props} />;

function SectionHeader({ title, icon: Icon }: { title: string; icon?: IconComponent }) {
  return (
    <View className="flex-row items-center gap-2">
      {Icon && <Icon className="size-4 text-neutral-900" />}
      <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="shrink text-neutral-900">
        {title}
      </ThemedText>
    </View>
  );
}

const Section = (props: { title: string; icon: IconComponent; children: ReactNode }) => (
  <View className="gap-3">
    <SectionHeader title={props.title} icon={props.icon} />
    {props.children}
  </View>
);

/** Each section has its own texts for the same figure. */
export function ActivationsTile({
  stats,
  texts = "",
  hasTooltip = true,
}: SectionProps & { texts?: "" | "traffic."; hasTooltip?: boolean }) {
  const t = useTexts();
  return (
    <Tile
      title={t(`${texts}cardActivations`)}
      tooltipContent={hasTooltip && t(`${texts}cardActivationsTooltip`)}
      value={money(stats.cardActivationCents)}
      deltaPct={stats.cardActivationDeltaPct}
      subLabel={t(`${texts}cardActivationsSub`, { count: stats.cardActivationCount })}
    />
  );
}

function FirstSpendTile({ stats, texts = "" }: SectionProps & { texts?: "" | "activity." }) {
  const t = useTexts();
  return (
    <Tile
      title={t(`${texts}cardSpent`)}
      tooltipContent={t(`${texts}cardSpentTooltip`)}
      value={money(stats.firstSpendCents)}
      deltaPct={stats.firstSpendDeltaPct}
      subLabel={t(`${texts}firstSpendSub`, { count: stats.firstSpendCount })}
    />
  );
}

export function ConversionEarningsSection({
  stats,
  range,
}: SectionProps & { range: DashboardTimeRange }) {
  const t = useTexts();
  const openCreatorEarn = () =>
    router.push({
      pathname: "/ambassador/creator-earn",
      params: { timeRange: getDashboardTimeRangeKey(range) },
    });
  return (
    <Section icon={IcDollarCircle} title={t("conversionEarnings")}>
      {range.kind === "month" && (
        <>
          <StatCard variant="hero" title={t("monthlyEarn")} value={money(stats.monthlyEarnCents)} />
          <TileRow
            left={<StatCard title={t("paid")} value={money(stats.paidCents)} />}
            right={<StatCard title={t("payable")} value={money(stats.payableCents)} />}
          />
        </>
      )}
      <TileRow left={<ActivationsTile stats={stats} />} right={<FirstSpendTile stats={stats} />} />
      <TileRow
        left={
          <Tile
            title={t("daverizuzBonusCombined")}
            tooltipContent={t("daverizuzBonusCombinedTooltip")}
            value={money(stats.daverizuzCombinedBonusCents)}
            deltaPct={stats.daverizuzCombinedBonusDeltaPct}
            subLabel={t("daverizuzWinnersSub", { count: stats.daverizuzCombinedWinnerCount })}
          />
        }
        right={
          stats.feeCollectedCents !== null && (
            <Tile
              title={t("feeCollected")}
              tooltipContent={t("feeCollectedTooltip")}
              value={money(stats.feeCollectedCents)}
              deltaPct={stats.feeCollectedDeltaPct}
              subLabel={t("feeCollectedSub", { amount: money(stats.feeCollectedTotalCents ?? 0) })}
            />
          )
        }
      />
      <TileRow
        left={
          <Tile
            title={t("creatorEarn")}
            tooltipContent={t("creatorEarnTooltip")}
            value={money(stats.uplineBonusCents)}
            deltaPct={stats.uplineBonusDeltaPct}
            subLabel={t("creatorEarnSub", { count: stats.creatorCount })}
            onPress={openCreatorEarn}
          />
        }
      />
    </Section>
  );
}

export function TrafficAcquisitionSection({ stats }: SectionProps) {
  const t = useTexts();
  return (
    <Section icon={IcUser} title={t("trafficAcquisition")}>
      <TileRow
        left={
          <Tile
            title={t("linkClicks")}
            value={String(stats.linkClicks)}
            deltaPct={stats.linkClicksDeltaPct}
          />
        }
        right={
          <Tile
            title={t("signUps")}
            value={String(stats.signUps)}
            deltaPct={stats.signUpsDeltaPct}
          />
        }
      />
      <TileRow
        left={<Tile title={t("cardApplications")} value={String(stats.cardApplications)} />}
        right={<ActivationsTile stats={stats} texts="traffic." />}
      />
    </Section>
  );
}

export function CardActivitySection({ stats }: SectionProps) {
  const t = useTexts();
  return (
    <Section icon={Card} title={t("cardActivity")}>
      <TileRow left={<StatCard title={t("cardAmount")} value={String(stats.cardAmount)} />} />
      <TileRow left={<FirstSpendTile stats={stats} texts="activity." />} />
    </Section>
  );
}

function DrawSection({ stats, draw }: SectionProps & { draw: "daverizuz" | "fridayDraw" }) {
  const t = useTexts();
  return (
    <Section icon={IcGift} title={t(`${draw}Campaign`)}>
      <TileRow
        left={
          <Tile
            title={t(`${draw}Winner`)}
            value={String(stats[`${draw}WinnerCount`])}
            deltaPct={stats[`${draw}WinnerDeltaPct`]}
          />
        }
        right={
          <Tile
            title={t(`${draw}Bonus`)}
            tooltipContent={t(`${draw}BonusTooltip`)}
            value={money(stats[`${draw}BonusCents`])}
            deltaPct={stats[`${draw}BonusDeltaPct`]}
          />
        }
      />
    </Section>
  );
}

export const DaverizuzCampaignSection = ({ stats }: SectionProps) => (
  <DrawSection stats={stats} draw="daverizuz" />
);

export const FridayDrawCampaignSection = ({ stats }: SectionProps) => (
  <DrawSection stats={stats} draw="fridayDraw" />
);

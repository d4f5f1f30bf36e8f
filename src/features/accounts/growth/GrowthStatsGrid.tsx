import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { GrowthApyPeriod, GrowthEarningsPeriod } from "../growthAccounts";
import { formatApy, formatEarnings, isGain } from "./earnings";
import { InfoLabel } from "./InfoLabel";
import { APY_PERIOD_KEYS } from "./model";

interface GrowthStatsGridProps {
  netApy: number | null;
  totalAssetsUsd: number | null;
  earningsProjection: string | null;
  isPerThousand?: boolean | undefined;
  lifetimeEarnings: number | null;
  projectionPeriod: GrowthEarningsPeriod;
  onPeriodPress: () => void;
  apyPeriod: GrowthApyPeriod;
  onApyPeriodPress: () => void;
}

export function GrowthStatsGrid({
  netApy,
  totalAssetsUsd,
  earningsProjection,
  isPerThousand,
  lifetimeEarnings,
  projectionPeriod,
  onPeriodPress,
  apyPeriod,
  onApyPeriodPress,
}: GrowthStatsGridProps) {
  const { t } = useTranslation("growth");
  return (
    <View className="-mx-1 flex-row flex-wrap gap-y-4">
      <StatCell
        label={t("stats.apy")}
        value={formatApy(netApy)}
        inlineTrailing={
          <PeriodPill
            subject={t("stats.apy")}
            period={t(`apyPeriodSelector.badge.${APY_PERIOD_KEYS[apyPeriod]}`)}
            onPress={onApyPeriodPress}
          />
        }
      />
      <StatCell
        label={t("stats.tvl")}
        tooltipText={t("stats.tvlTooltip")}
        value={formatUsdValueOrPlaceholder(totalAssetsUsd)}
      />
      <StatCell
        label={t("stats.earningsProjection")}
        value={earningsProjection === null ? "--" : `$${earningsProjection}`}
        inlineTrailing={
          isPerThousand ? (
            <View className={pill}>
              <PillText>{t("stats.perThousandYr")}</PillText>
            </View>
          ) : (
            <PeriodPill
              subject={t("stats.earningsProjection")}
              period={projectionPeriod}
              onPress={onPeriodPress}
            />
          )
        }
      />
      <StatCell
        label={t("stats.lifetimeEarnings")}
        value={formatEarnings(lifetimeEarnings)}
        valueClassName={cn(isGain(lifetimeEarnings) && "text-success-700")}
      />
    </View>
  );
}

interface StatCellProps {
  label: string;
  value: string;
  tooltipText?: string;
  /** Under the value. */
  trailing?: ReactNode;
  /** On the value's line. */
  inlineTrailing?: ReactNode;
  valueClassName?: string;
}

function StatCell(props: StatCellProps) {
  const { label, value, tooltipText, trailing, inlineTrailing, valueClassName } = props;
  const caption = (
    <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
      {label}
    </ThemedText>
  );
  return (
    <View className="w-1/2 gap-1 px-1">
      {tooltipText ? <InfoLabel explanation={tooltipText}>{caption}</InfoLabel> : caption}
      <View className="min-h-6 flex-row flex-wrap items-center gap-x-2">
        <ThemedText
          type="Body/MD/Semi-bold"
          maxFontSizeMultiplier={1.2}
          className={cn("text-neutral-900", valueClassName)}
        >
          {value}
        </ThemedText>
        {inlineTrailing}
      </View>
      {trailing}
    </View>
  );
}

const pill = "h-6 flex-row items-center gap-1 rounded-full bg-neutral-200 px-2";

const PillText = ({ children }: { children: string }) => (
  <ThemedText type="Body/XSM/Regular" maxFontSizeMultiplier={1.3} className="text-neutral-700">
    {children}
  </ThemedText>
);

function PeriodPill(props: { subject: string; period: string; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={`${props.subject}: ${props.period}`}
      hitSlop={10}
      onPress={props.onPress}
      className={cn(pill, "active:opacity-60")}
    >
      <PillText>{props.period}</PillText>
      <ChevronDown className="size-3 text-neutral-700" />
    </Pressable>
  );
}

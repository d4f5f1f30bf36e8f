import { router } from "expo-router";
import { type ReactNode } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { Gradient } from "@/ui/Gradient";
import { InfoTip } from "@/ui/InfoTip";
import { ThemedText } from "@/ui/ThemedText";
import type { ReferralLeaderboardEntry } from "./queries";
import { ColumnHeads, LeaderboardRow } from "./rows";
import { getLeaderboardPrizeDisplay, rowKeyOf } from "./rules";
import { useShowReferralLeaderboardPrizes } from "./sheets";
import { TextLink } from "./TextLink";

export function LeaderboardCard({ items }: { items: ReferralLeaderboardEntry[] }) {
  const { t } = useTranslation("referralLeaderboard");
  const showPrizes = useShowReferralLeaderboardPrizes();
  if (items.length === 0) return <EmptyState title={t("empty")} className="rounded-2xl bg-white" />;
  return (
    <View className="gap-4 rounded-2xl bg-white pb-2 pt-4">
      <Heading
        title={t("rewards")}
        link={<TextLink label={t("seeAllPrizes")} onPress={showPrizes} />}
      />
      <LeaderboardPodium />
      <Heading
        title={t("leaderboard")}
        link={
          <TextLink
            label={t("viewAll")}
            onPress={() => router.push("/ambassador/leaderboard-all")}
          />
        }
      >
        <InfoTip label={t("leaderboard")} content={t("leaderboardTooltip")} />
      </Heading>
      <View className="gap-1">
        <ColumnHeads />
        {items.map((item) => (
          <LeaderboardRow key={rowKeyOf(item)} item={item} />
        ))}
      </View>
    </View>
  );
}

function Heading(props: { title: string; link: ReactNode; children?: ReactNode }) {
  return (
    <View className="flex-row items-center gap-1 px-3">
      <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {props.title}
      </ThemedText>
      {props.children}
      <View className="ml-auto">{props.link}</View>
    </View>
  );
}

const variants = {
  gold: { medal: "🥇", colors: ["#FFE08A", "#FFF8E4"], size: { width: 103, height: 104 } },
  silver: { medal: "🥈", colors: ["#DEE2E6", "#F8F9FA"], size: { width: 104, height: 100 } },
  bronze: { medal: "🥉", colors: ["#F5CBA7", "#FDF4EC"], size: { width: 104, height: 100 } },
} as const;

const LeaderboardPodium = () => (
  <View className="flex-row items-end justify-center gap-2 px-3 pb-2">
    <PodiumItem rank={2} variant="silver" />
    <PodiumItem rank={1} variant="gold" />
    <PodiumItem rank={3} variant="bronze" />
  </View>
);

function PodiumItem({ rank, variant }: { rank: number; variant: keyof typeof variants }) {
  const { medal, colors, size } = variants[variant];
  return (
    <Gradient
      accessible
      colors={colors}
      start={{ x: 0.5, y: 0 }}
      end={{ x: 0.5, y: 1 }}
      className="shrink items-center justify-center rounded-2xl"
      style={{ width: size.width, minHeight: size.height }}
    >
      <ThemedText aria-hidden type="Heading/MD/Semi-bold">
        {medal}
      </ThemedText>
      <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-700">
        TOP·{rank}
      </ThemedText>
      <ThemedText type="Heading/SM/Semi-bold" className="text-neutral-900">
        {getLeaderboardPrizeDisplay(rank)}
      </ThemedText>
    </Gradient>
  );
}

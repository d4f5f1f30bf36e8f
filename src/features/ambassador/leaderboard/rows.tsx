import { type ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Avatar } from "@/ui/Avatar";
import { ThemedText } from "@/ui/ThemedText";
import type { ReferralLeaderboardEntry, ReferralLeaderboardMe } from "./queries";
import { getLeaderboardUserDisplayName, REFERRAL_LEADERBOARD_LAYOUT, standingOf } from "./rules";

interface LineProps {
  className?: string;
  children: ReactNode;
}

const Main = ({ className, children }: LineProps) => (
  <ThemedText
    type="Body/SM/Semi-bold"
    numberOfLines={1}
    className={cn("text-neutral-900", className)}
  >
    {children}
  </ThemedText>
);

const Minor = ({ className, children }: LineProps) => (
  <ThemedText type="Body/XSM/Regular" className={cn("text-neutral-600", className)}>
    {children}
  </ThemedText>
);

export function ColumnHeads() {
  const { t } = useTranslation("referralLeaderboard");
  return (
    <View className="flex-row gap-2 px-3">
      <Minor className="min-w-10">{t("rank")}</Minor>
      <Minor className="flex-1">{t("user")}</Minor>
      <Minor>{t("active")}</Minor>
    </View>
  );
}

export function LeaderboardRow({ item }: { item: ReferralLeaderboardEntry }) {
  const { t } = useTranslation();
  return (
    <View accessible className="flex-row items-center gap-2 rounded-2xl bg-white px-3 py-2.5">
      <Main className="min-w-10">#{item.rank}</Main>
      <View className="flex-1 gap-0.5">
        <Main>{getLeaderboardUserDisplayName(item) ?? t("common.anonymous")}</Main>
        <Minor>{t("referralLeaderboard.invited", { count: item.inviteCount })}</Minor>
      </View>
      <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {item.cardActivationCount}
      </ThemedText>
    </View>
  );
}

/** The user's own standing. Place it last in a column that reaches the screen's bottom edge. */
export function CurrentUserBar({ me }: { me: ReferralLeaderboardMe }) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const name = getLeaderboardUserDisplayName(me) ?? t("common.anonymous");
  return (
    <View
      accessible
      className="flex-row items-center rounded-t-2xl bg-neutral-900 px-4 pt-3"
      style={{ gap: REFERRAL_LEADERBOARD_LAYOUT.currentUserAvatarGap, paddingBottom: 12 + bottom }}
    >
      <Main className="text-warning-500">#{me.rank || "--"}</Main>
      <Avatar size="sm" className="size-7" src={me.avatar} fallback={name} />
      <View className="flex-1 gap-0.5">
        <Main className="text-white">{name}</Main>
        <Minor className="text-neutral-300">
          {t(`referralLeaderboard.${standingOf(me)}`, { count: me.moreToTop10 ?? 0 })}
        </Minor>
      </View>
      <View className="items-end gap-0.5">
        <Main className="text-white">
          {t("referralLeaderboard.activeCount", { count: me.cardActivationCount })}
        </Main>
        <Minor className="text-neutral-300">
          {t("referralLeaderboard.invited", { count: me.inviteCount })}
        </Minor>
      </View>
    </View>
  );
}

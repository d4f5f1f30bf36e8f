import { router, useIsFocused } from "expo-router";
import { StatusBar } from "expo-status-bar";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { goBack } from "@/ui/goBack";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { CreatorHubCard } from "./CreatorHubCard";
import { HeroCard } from "./HeroCard";
import { LeaderboardCard } from "./LeaderboardCard";
import { useMyReferralLeaderboard } from "./queries";
import { CurrentUserBar } from "./rows";
import { hasContestEnded, REFERRAL_LEADERBOARD_LAYOUT, TOP_PAGE } from "./rules";
import { useContestInvite } from "./useContestInvite";

const padding = REFERRAL_LEADERBOARD_LAYOUT.cardEdgeInset;

export const AmbassadorLeaderboardRoute = () => <ReferralLeaderboardScreen />;

export function ReferralLeaderboardScreen() {
  const { t } = useTranslation("referralLeaderboard");
  const isFocused = useIsFocused();
  const { data, isError, isFetching, refetch } = useMyReferralLeaderboard(TOP_PAGE);
  const invite = useContestInvite();
  const { campaignId } = invite;

  let ranking = <Spinner className="py-10" />;
  if (isError) {
    const retry = { label: t("retry"), onPress: () => void refetch(), loading: isFetching };
    ranking = <EmptyState title={t("loadError")} action={retry} className="rounded-2xl bg-white" />;
  } else if (data) {
    ranking = <LeaderboardCard items={data.items ?? []} />;
  }

  return (
    <View className="flex-1 bg-neutral-100">
      {/* The screen stays mounted under the next one, whose background is light. */}
      {isFocused && <StatusBar style="light" />}
      <SafeArea
        className="bg-neutral-900"
        edges={["top", "left", "right"]}
        onRefresh={() => Promise.all([refetch(), invite.refetch()])}
      >
        <View className="gap-2" style={{ padding }}>
          <CreatorHubCard />
          <HeroCard
            isEnded={hasContestEnded()}
            onBack={goBack}
            inviteLink={invite.inviteLink}
            startDisabled={!campaignId}
            onStartNow={() => router.push({ pathname: "/fridaydraw", params: { campaignId } })}
          />
        </View>
        <View className="grow bg-neutral-100" style={{ padding, paddingBottom: 48 }}>
          <View>{ranking}</View>
        </View>
      </SafeArea>
      {data?.me && <CurrentUserBar me={data.me} />}
    </View>
  );
}

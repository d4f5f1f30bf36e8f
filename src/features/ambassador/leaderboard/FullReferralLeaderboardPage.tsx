import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { itemsOf } from "../paging";
import { useFullReferralLeaderboardInfinite, useMyReferralLeaderboard } from "./queries";
import { ColumnHeads, CurrentUserBar, LeaderboardRow } from "./rows";
import { FULL_RANKING, REFERRAL_LEADERBOARD_LAYOUT, rowKeyOf, TOP_PAGE } from "./rules";

export const FullReferralLeaderboardScreen = () => <FullReferralLeaderboardPage />;

export function FullReferralLeaderboardPage() {
  const { t } = useTranslation("referralLeaderboard");
  const ranking = useFullReferralLeaderboardInfinite(FULL_RANKING);
  const standing = useMyReferralLeaderboard(TOP_PAGE);
  return (
    <SafeArea
      className="bg-neutral-100"
      scrollable={false}
      edges={["top", "left", "right"]}
      header={<NavigationHeader type="back" title={t("leaderboard")} />}
    >
      <PagedList
        query={ranking}
        items={itemsOf(ranking.data)}
        keyExtractor={rowKeyOf}
        renderItem={(item) => <LeaderboardRow item={item} />}
        gap={8}
        onEndReachedThreshold={0.6}
        onRefresh={() => Promise.all([ranking.refetch(), standing.refetch()])}
        contentContainerStyle={{ paddingHorizontal: REFERRAL_LEADERBOARD_LAYOUT.cardEdgeInset }}
        header={
          <View className="py-3">
            <ColumnHeads />
          </View>
        }
        skeleton={<Spinner size={36} className="py-20" />}
        empty={<EmptyState title={t("empty")} />}
      />
      {standing.data?.me && <CurrentUserBar me={standing.data.me} />}
    </SafeArea>
  );
}

import { router } from "expo-router";
import { View } from "react-native";
import { formatCardBalance } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { ReferredCreator } from "../model";
import { useMyUplineDownlinesInfinite, useUplineRevenueSharePercent } from "../queries";
import { getUplineRevenueSharePercent } from "../rewardRules";
import { getDashboardTimeRangeKey, getDashboardTimeRangeLabel } from "../timeRange";
import { useTimeRangeParam } from "../useTimeRangeParam";
import { EmptyWallet } from "../widgets/illustrations";
import { ListScreen, ListTitle, ScreenTitle } from "../widgets/ListScreen";
import { UserRow } from "../widgets/UserRow";
import { CreatorBonusCard } from "./creatorBonus";
import { Earned, Figures, formatRevenue } from "./revenue";

export const CreatorEarnScreen = () => <CreatorEarnPage />;

/** What an ambassador has earned from the creators they referred. */
export function CreatorEarnPage() {
  const { t } = useTranslation("ambassador.creatorEarn");
  const { range, isAllTime, filter } = useTimeRangeParam();
  const query = useMyUplineDownlinesInfinite(filter);
  const { data: rate = "--" } = useUplineRevenueSharePercent();

  const period = getDashboardTimeRangeLabel(range);
  const myRevenue = isAllTime ? t("myRevenue") : `${t("myRevenue")} (${period})`;

  const open = ({ downlineAmbassadorUserId, username, avatarUrl }: ReferredCreator) =>
    router.push({
      pathname: "/ambassador/creator-revenue/[downlineAmbassadorUserId]",
      params: {
        downlineAmbassadorUserId,
        username: username ?? "",
        avatarUrl: avatarUrl ?? "",
        timeRange: getDashboardTimeRangeKey(range),
      },
    });

  return (
    <ListScreen
      query={query}
      keyExtractor={(item) => item.downlineAmbassadorUserId}
      renderItem={(item) => <CreatorEarnRow item={item} onPress={open} />}
      empty={<CreatorEarnEmpty />}
      header={(page) => {
        const summary = isAllTime ? page?.lifetimeSummary : page?.filteredSummary;
        return (
          <View className="gap-6 pb-3 pt-2">
            <ScreenTitle>{t("title")}</ScreenTitle>
            <Figures
              figures={[
                [t("totalCreatorEarned"), formatRevenue(summary?.sourceEarnedUsdCents)],
                [myRevenue, formatRevenue(summary?.earnedUsdCents)],
              ]}
            />
            <Figures
              figures={[
                [t("reportingPeriod"), period],
                [t("revenueShare"), rate ?? getUplineRevenueSharePercent()],
              ]}
            />
            <CreatorBonusCard className="bg-neutral-100" />
            <ListTitle>{t("creatorsCount", { count: page?.total ?? "--" })}</ListTitle>
          </View>
        );
      }}
    />
  );
}

interface CreatorEarnRowProps {
  item: ReferredCreator;
  onPress: (item: ReferredCreator) => void;
}

function CreatorEarnRow({ item, onPress }: CreatorEarnRowProps) {
  const { t } = useTranslation("ambassador.creatorEarn");
  return (
    <Pressable role="button" onPress={() => onPress(item)} className="active:opacity-60">
      <UserRow user={item} date={item.lastEarnedAt || item.boundAt}>
        <View className="items-end gap-1">
          <Earned cents={item.earnedUsdCents} />
          <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
            {t("generated", { amount: formatCardBalance(item.sourceEarnedUsdCents) })}
          </ThemedText>
        </View>
        <ChevronRight className="-ml-1 size-4 text-neutral-600" />
      </UserRow>
    </Pressable>
  );
}

function CreatorEarnEmpty() {
  const { t } = useTranslation("ambassador.creatorEarn");
  return (
    <EmptyState
      illustration={<EmptyWallet size={96} />}
      title={t("emptyTitle")}
      message={t("emptyBody")}
    />
  );
}

import { View } from "react-native";
import { unreadable } from "@/core/reads";
import { formatShortDate } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { Avatar } from "@/ui/Avatar";
import { EmptyState } from "@/ui/EmptyState";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import type { AmbassadorRewardRecord } from "../model";
import { useMyUplineRecordsForDownlineInfinite } from "../queries";
import { getRewardTypeLabel, getUplineMetadata } from "../rewardRules";
import { useTimeRangeParam } from "../useTimeRangeParam";
import { EmptyWallet } from "../widgets/illustrations";
import { ListScreen, ListTitle } from "../widgets/ListScreen";
import { handleOf } from "../widgets/UserRow";
import { Earned, Figures, formatRevenue } from "./revenue";

type Params = { downlineAmbassadorUserId?: string; username?: string; avatarUrl?: string };

export const CreatorRevenueDetailScreen = () => <CreatorRevenueDetailPage />;

/** The rewards that an ambassador has earned from one referred creator. */
export function CreatorRevenueDetailPage() {
  const { t } = useTranslation("ambassador.creatorRevenueDetail");
  const { downlineAmbassadorUserId = "", username = "", avatarUrl } = useRouteParams<Params>();
  const { isAllTime, filter } = useTimeRangeParam();
  const query = useMyUplineRecordsForDownlineInfinite(downlineAmbassadorUserId, filter);

  return (
    <ListScreen
      query={downlineAmbassadorUserId ? query : unreadable}
      keyExtractor={({ id }) => id}
      renderItem={(record) => <EarningsHistoryRow record={record} />}
      empty={<EarningsHistoryEmpty />}
      header={(page) => (
        <View className="gap-6 pb-3 pt-2">
          <View className="flex-row items-center gap-3">
            <Avatar size="md" src={avatarUrl} fallback={username || "U"} />
            <ThemedText
              role="heading"
              type="Heading/SM/Semi-bold"
              numberOfLines={1}
              className="shrink text-neutral-900"
            >
              {handleOf(username)}
            </ThemedText>
          </View>
          <Figures
            figures={[
              [
                t("totalRevenue"),
                formatRevenue(
                  (isAllTime ? page?.lifetimeSummary : page?.filteredSummary)?.earnedUsdCents,
                ),
              ],
              [t("lifetimeRevenue"), formatRevenue(page?.lifetimeSummary.earnedUsdCents)],
            ]}
          />
          <ListTitle>{t("earningsHistory")}</ListTitle>
        </View>
      )}
    />
  );
}

function EarningsHistoryRow({ record }: { record: AmbassadorRewardRecord }) {
  const { t } = useTranslation("ambassador.creatorRevenueDetail");
  const sourceType = getUplineMetadata(record)?.sourceRewardType;
  return (
    <View accessible className="min-h-12 flex-row items-center gap-3">
      <View className="flex-1 gap-1">
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
          {sourceType ? getRewardTypeLabel(sourceType) : t("unknownSource")}
        </ThemedText>
        <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
          {formatShortDate(record.earnedAt)}
        </ThemedText>
      </View>
      <Earned cents={record.earnedUsdCents} />
    </View>
  );
}

function EarningsHistoryEmpty() {
  const { t } = useTranslation("ambassador.creatorRevenueDetail");
  return (
    <EmptyState
      illustration={<EmptyWallet size={96} />}
      title={t("emptyTitle")}
      message={t("emptyBody")}
    />
  );
}

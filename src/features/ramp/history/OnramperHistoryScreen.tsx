import { useRouter } from "expo-router";
import { useSetAtom } from "jotai";
import { Fragment, useEffect, useState } from "react";
import { View } from "react-native";
import { EmptyWalletIllustration } from "@/features/accounts/history/EmptyWalletIllustration";
import {
  hasVisitedFiatHistoryAtom,
  lastSeenIntentCountAtom,
} from "@/features/accounts/onramperPersist";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { HorizontalTabs } from "@/ui/HorizontalTabs";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { BoxShadow } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useOnramperIntents } from "../intents/queries";
import { intentDetailHref } from "../widget/afterExit";
import { IntentListItem } from "./IntentListItem";
import { groupIntentsByDate, type IntentDateGroup } from "./rows";

const filters = [
  ["all", "onramper.history.filterAll"],
  ["BUY", "onramper.history.filterOnramp"],
  ["SELL", "onramper.history.filterOfframp"],
] as const;

export function OnramperHistoryScreen() {
  const { t } = useTranslation();
  const [filter, setFilter] = useState<(typeof filters)[number][0]>("all");
  const query = useOnramperIntents();
  const intents = query.data ?? [];
  useMarkAsSeen(intents.length);

  return (
    <SafeArea
      scrollable={false}
      edges={["top", "left", "right"]}
      className="bg-neutral-100"
      header={<NavigationHeader type="back" />}
    >
      <ThemedText role="heading" type="Heading/MD/Semi-bold" className="px-4 py-2 text-neutral-900">
        {t("onramper.history.title")}
      </ThemedText>
      <HorizontalTabs
        tabs={filters.map(([value, label]) => ({ id: value, value, label: t(label) }))}
        activeTab={filter}
        onTabPress={setFilter}
        className="mb-2"
      />
      <PagedList
        query={query}
        items={groupIntentsByDate(
          intents.filter(({ type }) => filter === "all" || type === filter),
        )}
        keyExtractor={({ dateKey }) => dateKey}
        renderItem={(group) => <DateGroup {...group} />}
        gap={16}
        empty={
          <EmptyState
            illustration={<EmptyWalletIllustration />}
            title={t("onramper.history.emptyTitle")}
            message={t("onramper.history.emptyDescription")}
          />
        }
        footer={<View className="h-6" />}
      />
    </SafeArea>
  );
}

/** Clears the mark on the history icon of the add-money and withdraw screens. */
function useMarkAsSeen(count: number) {
  const setVisited = useSetAtom(hasVisitedFiatHistoryAtom);
  const setSeenCount = useSetAtom(lastSeenIntentCountAtom);
  useEffect(() => void setVisited(true), [setVisited]);
  useEffect(() => {
    if (count > 0) void setSeenCount(count);
  }, [count, setSeenCount]);
}

function DateGroup({ displayDate, intents }: IntentDateGroup) {
  const router = useRouter();
  return (
    <View className="gap-2 pt-2">
      <ThemedText role="heading" type="Body/SM/Semi-bold" className="text-neutral-900">
        {displayDate}
      </ThemedText>
      <View className="rounded-2xl bg-white px-4" style={BoxShadow.sm}>
        {intents.map((intent, index) => (
          <Fragment key={intent.id}>
            {index > 0 && <View className="h-px bg-neutral-200" />}
            <IntentListItem
              intent={intent}
              onPress={() => router.push(intentDetailHref(intent.id))}
            />
          </Fragment>
        ))}
      </View>
    </View>
  );
}

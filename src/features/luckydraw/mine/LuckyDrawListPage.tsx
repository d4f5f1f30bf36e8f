import { useRouter } from "expo-router";
import { useState } from "react";
import { ScrollView, View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { EmptyState } from "@/ui/EmptyState";
import { IcGift } from "@/ui/icons/icGift";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import type { MyDrawsFilter } from "../lists/filters";
import { LuckyDrawListItem } from "../lists/LuckyDrawListItem";
import { TabButton } from "../widgets/tabs";
import { useLuckyDrawManager } from "./useLuckyDrawManager";

const tabs: [filter: MyDrawsFilter, title: string][] = [
  ["all", "All"],
  ["active", "Active"],
  ["closed", "Closed"],
  ["cancelled", "Cancelled"],
];

/** The user's own instant draws. */
export function LuckyDrawListPage() {
  const { t } = useTranslation();
  const router = useRouter();
  const [filter, setFilter] = useState<MyDrawsFilter>("active");
  const { groups, query, refreshGroups } = useLuckyDrawManager({ drawType: "instant", filter });
  const note = {
    all: "",
    active: t("othersLuckyDraw.drawRemainingTitle"),
    closed: "All rewards have been successfully claimed.",
    cancelled: "Your expired Lucky Draws. Unclaimed amounts have been returned to your balance.",
  }[filter];

  function open(code: string) {
    if (code) router.push({ pathname: "/luckydraw/[code]", params: { code } });
  }

  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      header={<NavigationHeader type="back" title={t("friends.luckyDraw")} />}
      bottomAction={
        <BottomAction>
          <Button
            size="lg"
            className="bg-neutral-900"
            onPress={() => router.push("/luckydraw/create")}
          >
            <Text>{t("othersLuckyDraw.createLuckyDrawTitle")}</Text>
          </Button>
        </BottomAction>
      }
    >
      <ScrollView horizontal showsHorizontalScrollIndicator={false} className="shrink-0 grow-0">
        <View role="tablist" className="flex-row gap-2 px-4 py-3">
          {tabs.map(([tab, title]) => (
            <TabButton
              key={tab}
              title={title}
              isActive={tab === filter}
              onPress={() => setFilter(tab)}
            />
          ))}
        </View>
      </ScrollView>
      <PagedList
        key={filter}
        query={query}
        items={groups}
        keyExtractor={({ id }) => id}
        renderItem={(item) => (
          <LuckyDrawListItem item={item} onPress={() => open(item.shareCode)} />
        )}
        onRefresh={refreshGroups}
        empty={<EmptyState icon={IcGift} title={`No ${filter} lucky draws`} />}
        header={
          !!note && (
            <ThemedText type="Body/SM/Regular" className="pb-3 leading-5 text-neutral-600">
              {note}
            </ThemedText>
          )
        }
      />
    </SafeArea>
  );
}

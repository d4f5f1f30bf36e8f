import { useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { Users } from "@/ui/icons/users";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import { itemsOf, useGetJoinersInfinite, useGetLuckyDrawInfo } from "../queries";
import { DebouncedSearchInput } from "../widgets/DebouncedSearchInput";
import { JoinerRow } from "./JoinerRow";

export function LuckyDrawParticipantsScreen() {
  const { t } = useTranslation("luckyDraw.participants");
  const { code } = useRouteParams<{ code?: string }>();
  const { data: group, isLoading } = useGetLuckyDrawInfo(code);
  const [search, setSearch] = useState("");
  const joiners = useGetJoinersInfinite({ groupId: group?.id, search });
  const limit = group?.maxJoinCount ? `/${group.maxJoinCount}` : "";
  const title = t("title", { countStr: `${group?.joinedCount ?? 0}${limit}` });
  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      edges={["top", "left", "right"]}
      header={<NavigationHeader type="back" title={title} />}
    >
      <View className="px-4 py-3">
        <DebouncedSearchInput onSearch={setSearch} placeholder={t("searchPlaceholder")} />
      </View>
      <PagedList
        query={joiners}
        items={itemsOf(joiners.data)}
        gap={8}
        onEndReachedThreshold={0.6}
        keyExtractor={({ id }) => id}
        renderItem={(item) => <JoinerRow item={item} avatarSize="lg" />}
        empty={<EmptyState icon={Users} title={t(isLoading ? "loading" : "empty")} />}
      />
    </SafeArea>
  );
}

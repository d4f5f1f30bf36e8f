import { useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { Users } from "@/ui/icons/users";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import type { LuckyDrawGroup } from "../model";
import { itemsOf, useGetJoinersInfinite, useGetLuckyDrawInfo } from "../queries";
import { DebouncedSearchInput } from "../widgets/DebouncedSearchInput";
import { DrawScreen } from "../widgets/screenStates";
import { JoinerRow } from "./JoinerRow";

export function LuckyDrawParticipantsScreen() {
  const { code } = useRouteParams<{ code?: string }>();
  return (
    <DrawScreen type="back" read={useGetLuckyDrawInfo(code)}>
      {(group) => <Participants group={group} />}
    </DrawScreen>
  );
}

function Participants({ group }: { group: LuckyDrawGroup }) {
  const { t } = useTranslation("luckyDraw.participants");
  const [search, setSearch] = useState("");
  const joiners = useGetJoinersInfinite({ groupId: group.id, search });
  const limit = group.maxJoinCount ? `/${group.maxJoinCount}` : "";
  const title = t("title", { countStr: `${group.joinedCount ?? 0}${limit}` });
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
        empty={<EmptyState icon={Users} title={t("empty")} />}
      />
    </SafeArea>
  );
}

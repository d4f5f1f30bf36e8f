import { useInfiniteQuery } from "@tanstack/react-query";
import { useState } from "react";
import { View } from "react-native";
import { sleep } from "@/core/async";
import { Avatar } from "@/ui/Avatar";
import { EmptyState } from "@/ui/EmptyState";
import { HorizontalTabs } from "@/ui/HorizontalTabs";
import { Search } from "@/ui/icons/search";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { SearchInput } from "@/ui/SearchInput";
import { ThemedText } from "@/ui/ThemedText";

/** The page that fails in each scenario. */
const failingPage = { Full: undefined, Error: 0, "Second page fails": 1 };
type Scenario = keyof typeof failingPage;
const tabs = (Object.keys(failingPage) as Scenario[]).map((id) => ({ id, label: id, value: id }));

export default function Lists() {
  const [scenario, setScenario] = useState<Scenario>("Full");
  const [search, setSearch] = useState("");
  const query = useInfiniteQuery({
    queryKey: ["people", scenario],
    queryFn: async ({ pageParam }) => {
      await sleep(600);
      if (pageParam === failingPage[scenario]) throw new Error("No connection");
      return Array.from({ length: 15 }, (_, row) => `Person ${pageParam * 15 + row + 1}`);
    },
    initialPageParam: 0,
    getNextPageParam: (_last, pages) => (pages.length < 4 ? pages.length : undefined),
    retry: false,
  });
  return (
    <SafeArea
      scrollable={false}
      edges={["top", "left", "right"]}
      header={<NavigationHeader type="back" title="Lists" />}
    >
      <HorizontalTabs tabs={tabs} activeTab={scenario} onTabPress={setScenario} />
      <PagedList
        query={query}
        items={query.data?.pages.flat().filter((name) => name.includes(search)) ?? []}
        keyExtractor={(name) => name}
        header={
          <SearchInput
            value={search}
            onChangeText={setSearch}
            placeholder="Search people"
            className="my-3"
          />
        }
        empty={
          <EmptyState
            icon={Search}
            title="Nobody found"
            message="Check the spelling, or look through the whole list."
            action={{ label: "Show everybody", onPress: () => setSearch("") }}
          />
        }
        renderItem={(name) => (
          <View className="h-14 flex-row items-center gap-3">
            <Avatar />
            <ThemedText type="Body/MD/Semi-bold">{name}</ThemedText>
          </View>
        )}
      />
    </SafeArea>
  );
}

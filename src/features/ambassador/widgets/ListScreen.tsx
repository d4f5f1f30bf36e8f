import { type ComponentProps, type ReactNode } from "react";
import { View } from "react-native";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";

type ListScreenProps<Item> = ComponentProps<typeof PagedList<Item>> & { empty: ReactNode };

/** A back button above a paged list. A list that failed to load looks like an empty one. */
export function ListScreen<Item>(list: ListScreenProps<Item>) {
  const { isLoading, data } = list.query;
  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      edges={["top", "left", "right"]}
      header={<NavigationHeader type="back" />}
    >
      {isLoading && data === undefined ? (
        <Spinner className="flex-1 pb-14" />
      ) : (
        <PagedList onEndReachedThreshold={0.3} error={list.empty} {...list} />
      )}
    </SafeArea>
  );
}

export const ScreenTitle = ({ children }: { children: ReactNode }) => (
  <ThemedText role="heading" type="Heading/MD/Semi-bold" className="shrink text-neutral-900">
    {children}
  </ThemedText>
);

export const ListTitle = ({ children }: { children: ReactNode }) => (
  <View className="border-b border-neutral-200 pb-3">
    <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="text-neutral-900">
      {children}
    </ThemedText>
  </View>
);

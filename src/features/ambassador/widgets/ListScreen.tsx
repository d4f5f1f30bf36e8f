import { type ComponentProps, type ReactNode } from "react";
import { View } from "react-native";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList, type PagedQuery } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { itemsOf } from "../paging";

type Pages<Item, Page> = { pages: (Page & { items: Item[] })[] };

type ListScreenProps<Item, Page> = Omit<
  ComponentProps<typeof PagedList<Item>>,
  "query" | "items" | "header"
> & {
  query: PagedQuery & { data: Pages<Item, Page> | undefined };
  /** The first page carries the figures of the whole list. It is undefined if it can't be read. */
  header: (firstPage: Page | undefined) => ReactNode;
};

/** A back button above a paged list. */
export function ListScreen<Item, Page>({ query, header, ...list }: ListScreenProps<Item, Page>) {
  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      edges={["top", "left", "right"]}
      header={<NavigationHeader type="back" />}
    >
      {query.data || query.isError ? (
        <PagedList
          query={query}
          items={itemsOf(query.data)}
          header={header(query.data?.pages[0])}
          onEndReachedThreshold={0.3}
          {...list}
        />
      ) : (
        <Spinner className="flex-1 pb-14" />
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

import { useEffect, useRef, useState } from "react";
import type { NumberedPage } from "@/features/ambassador/model";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

interface PageQuery<Item> {
  data: NumberedPage<Item> | undefined;
  isLoading: boolean;
  refetch: () => Promise<unknown>;
}

/**
 * A list that grows by "Load More". Only its last page stays up to date, and a failed page reads as
 * empty. A new record shifts the pages, so an item can come twice: key the rows by position.
 */
export function useGatheredPages<Item>(usePage: (page: number) => PageQuery<Item>) {
  const [{ page, gathered }, setState] = useState({ page: 1, gathered: [] as Item[] });
  const { data, isLoading, refetch } = usePage(page);
  const wantsRefetch = useRef(false);

  // The first page may still be fresh in the cache when a refresh returns to it.
  useEffect(() => {
    if (wantsRefetch.current) void refetch();
    wantsRefetch.current = false;
  }, [page, refetch]);

  const items = [...gathered, ...(data?.items ?? [])];
  const total = data?.total ?? 0;

  return {
    items,
    total,
    isLoading,
    isFirstLoad: isLoading && page === 1,
    hasMore: items.length < total,
    loadMore: () => {
      if (data?.items.length) setState({ page: page + 1, gathered: items });
    },
    refresh: async () => {
      setState({ page: 1, gathered: [] });
      if (page === 1) await refetch();
      else wantsRefetch.current = true;
    },
  };
}

export function LoadMoreButton({ list }: { list: { hasMore: boolean; loadMore: () => void } }) {
  if (!list.hasMore) return null;
  return (
    <Button variant="outline" onPress={list.loadMore}>
      <Text>Load More</Text>
    </Button>
  );
}

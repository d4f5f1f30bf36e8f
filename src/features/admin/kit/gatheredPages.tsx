import { useEffect, useRef, useState } from "react";
import type { Read } from "@/core/reads";
import type { NumberedPage } from "@/features/ambassador/model";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

type PageQuery<Item> = Read<NumberedPage<Item>> & { isLoading: boolean };

/**
 * A list that grows by "Load More". Only its last page stays up to date. A new record shifts the pages, so
 * an item can come twice: key the rows by position.
 */
export function useGatheredPages<Item>(usePage: (page: number) => PageQuery<Item>) {
  const [{ page, gathered }, setState] = useState({
    page: 1,
    gathered: undefined as NumberedPage<Item> | undefined,
  });
  const { data, isLoading, isError, refetch } = usePage(page);
  const wantsRefetch = useRef(false);

  // The first page may still be fresh in the cache when a refresh returns to it.
  useEffect(() => {
    if (wantsRefetch.current) void refetch();
    wantsRefetch.current = false;
  }, [page, refetch]);

  const shown = data ? { ...data, items: [...(gathered?.items ?? []), ...data.items] } : gathered;

  return {
    data: shown?.items,
    total: shown?.total,
    isLoading,
    isError,
    refetch,
    hasMore: shown !== undefined && shown.items.length < shown.total,
    loadMore: () => {
      if (!data) void refetch();
      else if (data.items.length > 0) setState({ page: page + 1, gathered: shown });
    },
    refresh: async () => {
      setState({ page: 1, gathered: undefined });
      if (page === 1) await refetch();
      else wantsRefetch.current = true;
    },
  };
}

type GatheredPages = ReturnType<typeof useGatheredPages<unknown>>;

export function LoadMoreButton({ list }: { list: GatheredPages }) {
  const { hasMore, isLoading, isError, loadMore } = list;
  if (!hasMore) return null;
  const label = isError ? "Couldn't load more. Retry" : "Load More";
  return (
    <Button variant="outline" disabled={isLoading} onPress={loadMore}>
      <Text>{isLoading ? "Loading..." : label}</Text>
    </Button>
  );
}

export const totalOf = ({ total }: GatheredPages) => `${total ?? "--"} total`;

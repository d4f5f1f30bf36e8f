import type { NumberedPage } from "./model";

export const PAGE_SIZE = 20;

/** Options of `useInfiniteQuery` for a list whose pages name the next one's cursor. */
export const cursorPages = {
  initialPageParam: undefined as string | undefined,
  getNextPageParam: ({ nextCursor }: { nextCursor?: string | null }) => nextCursor || undefined,
};

export const numberedPages = {
  initialPageParam: 1,
  getNextPageParam: ({ page, pageSize, total }: NumberedPage<unknown>) =>
    page * pageSize < total ? page + 1 : undefined,
};

/** The backend may send an empty list as null. */
export const itemsOf = <Item>(data: { pages: { items: Item[] | null }[] } | undefined) =>
  data?.pages.flatMap(({ items }) => items ?? []) ?? [];

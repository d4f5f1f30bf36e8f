import { Refusal } from "./world";

interface PagingOptions<Item> {
  /** Needed where the items have no `id`. */
  idOf?: (item: Item) => string;
  defaultLimit?: number;
}

/**
 * One page of a sorted list, by the query's `cursor` and `limit`. The cursor names the last item of
 * the previous page, so pages neither repeat nor skip items while new ones arrive.
 */
export function cursorPage<Item>(
  all: readonly Item[],
  query: URLSearchParams,
  { idOf = (item) => (item as { id: string }).id, defaultLimit = 20 }: PagingOptions<Item> = {},
) {
  const cursorOf = (item: Item) => Buffer.from(String(idOf(item))).toString("base64url");
  const limit = Number(query.get("limit") ?? defaultLimit);
  if (!Number.isInteger(limit) || limit < 1) {
    throw new Refusal(400, "limit must be a positive integer");
  }
  const cursor = query.get("cursor");
  const start = cursor ? all.findIndex((item) => cursorOf(item) === cursor) + 1 : 0;
  if (cursor && start === 0) throw new Refusal(400, "Invalid cursor");
  const items = all.slice(start, start + limit);
  const hasMore = start + items.length < all.length;
  return {
    items,
    hasMore,
    nextCursor: hasMore ? cursorOf(items.at(-1)!) : null,
    total: all.length,
  };
}

/** One page of a sorted list, by the query's `page` (from 1) and `pageSize`. */
export function numberedPage<Item>(all: readonly Item[], query: URLSearchParams) {
  const page = Number(query.get("page") ?? 1);
  const pageSize = Number(query.get("pageSize") ?? 20);
  if (![page, pageSize].every((value) => Number.isInteger(value) && value > 0)) {
    throw new Refusal(400, "page and pageSize must be positive integers");
  }
  const items = all.slice((page - 1) * pageSize, page * pageSize);
  return { items, total: all.length, page, pageSize };
}

import {
  focusManager,
  matchQuery,
  type Query,
  type QueryClient,
  type QueryFilters,
  type QueryKey,
} from "@tanstack/react-query";
import { isOnDemand } from "./repeatFailedReads";

/** Replies come from replicas and caches, and may tell of the time before a change for so long. */
export const CATCH_UP_MS = 15_000;

/**
 * Whether a record was created so recently, by this phone's clock, that a read may not find it yet. A
 * clock that was set back doesn't prolong that.
 */
export const isNewRecord = (createdAt: number) => Math.abs(Date.now() - createdAt) < 60_000;

interface Change {
  /** What it has invalidated, also if nobody has read it yet. */
  filters: QueryFilters;
  timer: ReturnType<typeof setTimeout>;
  /** Puts into a reply what the change has told. */
  keep: ((read: unknown) => unknown) | undefined;
}

/** The changes of the last 15 seconds, oldest first. */
const changes = new Set<Change>();

/**
 * Reads whatever was invalidated once more when the replies have caught up with the change. The
 * cache's "invalidate" events would miss queries that are stale already, or not yet in the cache.
 * Whoever only wants newer data, without a change, calls `refetchQueries`.
 */
export function readAfterChanges(client: QueryClient) {
  const invalidateQueries = client.invalidateQueries.bind(client);
  client.invalidateQueries = (filters = {}, options) => {
    remember(client, filters);
    return invalidateQueries(filters, options);
  };

  client.getQueryCache().subscribe((event) => {
    if (event.type !== "updated" || event.action.type !== "success" || event.action.manual) return;
    const query = event.query as Query;
    let data = query.state.data;
    for (const { filters, keep } of changes) {
      if (keep && matchQuery(filters, query)) data = keep(data);
    }
    if (data !== query.state.data) query.setData(data, { manual: true });
  });
}

/**
 * Writes into the cache what the reply to a change has told, and keeps it there until the replies to
 * reads have caught up. `change` gets what was read, or undefined, and leaves alone what is newer.
 */
export function keepChange<Data>(
  client: QueryClient,
  queryKey: QueryKey,
  change: (read: Data | undefined) => Data | undefined,
) {
  remember(client, { queryKey, exact: true }, change as Change["keep"]);
  // What is written isn't fresher for it than what was read.
  const updatedAt = client.getQueryState(queryKey)?.dataUpdatedAt ?? 0;
  client.setQueryData(queryKey, change as (read: unknown) => unknown, { updatedAt });
}

/** Lets reads count again at once, when a later change may have been made though its reply was lost. */
export function stopKeeping(client: QueryClient, queryKey: QueryKey) {
  const query = client.getQueryCache().find({ queryKey });
  for (const change of changes) {
    if (query && change.keep && matchQuery(change.filters, query)) change.keep = undefined;
  }
}

/** At a sign-out, since the changes were that user's. */
export function forgetChanges() {
  for (const { timer } of changes) clearTimeout(timer);
  changes.clear();
}

function remember(client: QueryClient, filters: QueryFilters, keep?: Change["keep"]) {
  const timer = setTimeout(() => {
    changes.delete(change);
    client.getQueryCache().findAll(filters).forEach(readAgain);
  }, CATCH_UP_MS);
  const change = { filters, timer, keep };
  changes.add(change);

  function readAgain(query: Query) {
    const hasChangedSince = [...changes].some((later) => matchQuery(later.filters, query));
    if (hasChangedSince || isOnDemand(query)) return;
    const { fetchStatus, fetchMeta } = query.state;
    if (fetchStatus !== "idle" && fetchMeta?.fetchMore) {
      // Reading a list anew would drop the next page that is on its way.
      remember(client, { queryKey: query.queryKey, exact: true });
      return;
    }
    // Whoever opens the screen later, or returns to the app, reads it then.
    query.setState({ isInvalidated: true });
    if (focusManager.isFocused() && query.isActive()) {
      query.fetch(undefined, { cancelRefetch: true }).catch(() => {});
    }
  }
}

import { focusManager, type Query, type QueryClient, type QueryKey } from "@tanstack/react-query";
import { isOnDemand } from "./repeatFailedReads";

/** Replies come from replicas and caches, and may tell of the time before a change for so long. */
const CATCH_UP_MS = 15_000;

interface Change {
  timer: ReturnType<typeof setTimeout> | undefined;
  /** What no reply may take back until then. */
  kept: ((read: unknown) => unknown)[];
}

const changes = new Map<Query, Change>();

/**
 * Reads whatever was invalidated once more when the replies have caught up with the change. The
 * cache's "invalidate" events would miss every change to a query that is already stale.
 */
export function readAfterChanges(client: QueryClient) {
  const cache = client.getQueryCache();
  const invalidateQueries = client.invalidateQueries.bind(client);
  client.invalidateQueries = (filters, options) => {
    // Whoever is content with a read that is already under way knows of no change.
    if (options?.cancelRefetch !== false) cache.findAll(filters).forEach(readAgainLater);
    return invalidateQueries(filters, options);
  };

  cache.subscribe((event) => {
    const query = event.query as Query;
    const change = changes.get(query);
    if (!change) return;
    if (event.type === "removed") {
      clearTimeout(change.timer);
      changes.delete(query);
    }
    if (event.type !== "updated" || event.action.type !== "success") return;
    if (!event.action.manual) writeKept(query, change);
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
  const query = client.getQueryCache().build(client, client.defaultQueryOptions({ queryKey }));
  const all = readAgainLater(query);
  all.kept.push(change as Change["kept"][number]);
  writeKept(query, all);
}

function writeKept(query: Query, { kept }: Change) {
  const read = query.state.data;
  const data = kept.reduce((known, change) => change(known), read);
  // What was written isn't fresher for it than what was read.
  if (data !== read) query.setData(data, { manual: true, updatedAt: query.state.dataUpdatedAt });
}

function readAgainLater(query: Query): Change {
  const change = changes.get(query) ?? { timer: undefined, kept: [] };
  clearTimeout(change.timer);
  change.timer = setTimeout(readAgain, CATCH_UP_MS, query);
  changes.set(query, change);
  return change;
}

function readAgain(query: Query) {
  const { fetchStatus, fetchMeta } = query.state;
  // Reading a list anew would drop the next page that is on its way.
  if (fetchStatus !== "idle" && fetchMeta?.fetchMore) return void readAgainLater(query);
  changes.delete(query);
  if (isOnDemand(query)) return;
  // Whoever opens the screen later, or returns to the app, reads it then.
  query.setState({ isInvalidated: true });
  if (focusManager.isFocused() && query.isActive()) {
    query.fetch(undefined, { cancelRefetch: true }).catch(() => {});
  }
}

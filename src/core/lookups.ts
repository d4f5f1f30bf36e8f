import { hashKey, useQueries, type QueryKey, type UseQueryResult } from "@tanstack/react-query";

/**
 * Batches single lookups: those made in one tick of the event loop are sent together, `size` per
 * request and without duplicates. A lookup without a result resolves to null.
 */
export function createBatcher<Lookup, Found>({
  size,
  keyOf,
  ask,
}: {
  size: number;
  /** Lookups with the same key are the same. */
  keyOf: (lookup: Lookup) => string;
  /** Returns the results by key. */
  ask: (lookups: Lookup[]) => Promise<Map<string, Found>>;
}) {
  interface Request {
    lookups: Map<string, Lookup>;
    found: Promise<Map<string, Found>>;
  }
  /** The batches of this tick, which can still take lookups. */
  let open: Request[] = [];

  function begin(): Request {
    const lookups = new Map<string, Lookup>();
    const found = Promise.resolve().then(() => {
      open = [];
      return ask([...lookups.values()]);
    });
    const request = { lookups, found };
    open.push(request);
    return request;
  }

  return async (lookup: Lookup): Promise<Found | null> => {
    const key = keyOf(lookup);
    const { lookups, found } =
      open.find((request) => request.lookups.has(key)) ??
      open.find((request) => request.lookups.size < size) ??
      begin();
    if (!lookups.has(key)) lookups.set(key, lookup);
    return (await found).get(key) ?? null;
  };
}

/** Lookup results rarely change, so they are cached for long. */
export const lookupTimes = { staleTime: 300_000, gcTime: 1_800_000 };

export interface LookupQuery<Found> {
  queryKey: QueryKey;
  queryFn: () => Promise<Found | null>;
  enabled: boolean;
}

const combine = <Found>(results: UseQueryResult<Found | null>[]) => ({
  found: results.map(({ data }) => data).filter((data) => data !== null && data !== undefined),
  isLoading: results.some(({ isLoading }) => isLoading),
  isFetching: results.some(({ isFetching }) => isFetching),
  error: results.find(({ error }) => error)?.error ?? null,
});

/** Combines many cached lookups. `found` keeps its identity until the results change. */
export function useLookups<Found>(lookups: LookupQuery<Found>[]) {
  // Several rows of a list may make the same lookup.
  const distinct = new Map(lookups.map((lookup) => [hashKey(lookup.queryKey), lookup]));
  return useQueries({
    queries: [...distinct.values()].map((lookup) => ({ ...lookup, ...lookupTimes })),
    combine: combine<Found>,
  });
}

import { hashKey, useQueries, type QueryKey, type UseQueryResult } from "@tanstack/react-query";

/**
 * Answers lookups that are made one by one with few requests: those made in one turn of the event
 * loop are asked together, `size` at a time, and equal ones once. What isn't found is null.
 */
export function createBatcher<Lookup, Found>({
  size,
  keyOf,
  ask,
}: {
  size: number;
  /** Lookups with the same key are the same. */
  keyOf: (lookup: Lookup) => string;
  /** Gives what was found, by key. */
  ask: (lookups: Lookup[]) => Promise<Map<string, Found>>;
}) {
  interface Request {
    lookups: Map<string, Lookup>;
    found: Promise<Map<string, Found>>;
  }
  /** The requests of this turn, which still take lookups. */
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

/** What was looked up hardly ever changes. */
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

/** Many cached lookups as one. `found` stays the same list until something else is found. */
export function useLookups<Found>(lookups: LookupQuery<Found>[]) {
  // Several rows of a list may ask the same.
  const distinct = new Map(lookups.map((lookup) => [hashKey(lookup.queryKey), lookup]));
  return useQueries({
    queries: [...distinct.values()].map((lookup) => ({ ...lookup, ...lookupTimes })),
    combine: combine<Found>,
  });
}

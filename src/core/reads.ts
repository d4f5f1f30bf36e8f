import { useState } from "react";

/** What a screen needs of a query's result. */
export interface Read<Data> {
  /** Undefined while it isn't known. Null or an empty list means that there is none. */
  data: Data | undefined;
  /** Whether the last attempt failed. The data of an earlier one stays. */
  isError: boolean;
  refetch: () => unknown;
}

/** The read of a page that was opened without the id of what it shows, for which nothing is asked. */
export const unreadable = {
  data: undefined,
  isLoading: false,
  isError: true,
  refetch: () => undefined,
};

type DataOf<Reads> = {
  [Name in keyof Reads]: Reads[Name] extends Read<infer Data> ? Exclude<Data, undefined> : never;
};

/** Makes one read of several, whose data is known when all of theirs is. */
export function joinReads<Reads extends Record<string, Read<unknown>>>(
  reads: Reads,
): Read<DataOf<Reads>> {
  const all = Object.values(reads);
  const data = Object.fromEntries(Object.entries(reads).map(([name, read]) => [name, read.data]));
  const unknown = all.filter((read) => read.data === undefined);
  return {
    data: unknown.length === 0 ? (data as DataOf<Reads>) : undefined,
    // While something is still loading, a known part whose refresh failed is no reason for an error.
    isError: (unknown.length > 0 ? unknown : all).some(({ isError }) => isError),
    refetch: () => Promise.all(all.map(({ refetch }) => refetch())),
  };
}

/**
 * Keeps a query's data while its key changes, until there is data for the new key. Unlike TanStack's
 * `keepPreviousData`, it also outlasts a failure.
 */
export function useLastData<Data>({ data, isError, refetch }: Read<Data>): Read<Data> {
  const [last, setLast] = useState(data);
  if (data !== undefined && data !== last) setLast(data);
  return { data: data === undefined ? last : data, isError, refetch };
}

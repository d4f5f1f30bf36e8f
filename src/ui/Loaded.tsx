import type { ReactNode } from "react";
import type { Read } from "@/core/reads";
import { ErrorState } from "./ErrorState";

type LoadedProps<Data> = {
  read: Read<Data>;
  /** A skeleton in the shape of what comes. */
  loading: ReactNode;
  /** Replaces the general error with its "Retry". */
  error?: ReactNode;
  children: (data: NonNullable<Data>) => ReactNode;
} & (null extends Data ? None : Data extends readonly unknown[] ? None : { none?: undefined });

interface None {
  /** For null and for an empty list, which only an answer can give. */
  none: ReactNode;
}

/** Draws what was read, or tells whether it is loading, couldn't be read or doesn't exist. */
export function Loaded<Data>({ read, loading, error, none, children }: LoadedProps<Data>) {
  const { data, isError, refetch } = read;
  if (data === undefined) {
    return isError ? (error ?? <ErrorState onRetry={() => refetch()} />) : loading;
  }
  const isNone = data === null || (Array.isArray(data) && data.length === 0);
  return isNone ? none : children(data);
}

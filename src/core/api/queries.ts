import {
  useInfiniteQuery,
  useQuery,
  useSuspenseQuery,
  type InfiniteData,
  type UseInfiniteQueryOptions,
  type UseQueryOptions,
  type UseSuspenseQueryOptions,
} from "@tanstack/react-query";
import { useMutation, type MutationOptions } from "../useMutation";
import type { Arguments, Method, OptionsOf, PathOf, ReplyOf } from "./endpoints";
import type { ApiResult, RestClient } from "./restClient";
import { unwrap } from "./unwrap";

type Name = Lowercase<Method>;
type Path<N extends Name> = PathOf<Uppercase<N>>;
type Options<N extends Name, P extends string> = OptionsOf<Uppercase<N>, P>;
/** A reply's body, or null for an empty one, because TanStack Query can't cache undefined. */
type Reply<N extends Name, P extends string> = NonNullable<ReplyOf<Uppercase<N>, P>> | null;

type Own = "queryKey" | "queryFn";
type AnyCall = (path: string, options?: object) => Promise<ApiResult<unknown>>;

/** Empty options are left out, so that `{}` and `undefined` share one cache entry. */
const keyOf = (name: Name, path: string, options?: object): readonly unknown[] =>
  options && Object.keys(options).length > 0 ? [name, path, options] : [name, path];

/** Binds a REST client to TanStack Query. Queries are cached under [method, path, options]. */
export function bindQueries(client: RestClient) {
  const call = async <Body>(name: Name, path: string, options?: object) => {
    const send = client[name.toUpperCase() as Method] as unknown as AnyCall;
    return (unwrap(await send(path, options)) ?? null) as Body;
  };

  const query = <Body>(name: Name, path: string, options?: object) => ({
    queryKey: keyOf(name, path, options),
    queryFn: ({ signal }: { signal: AbortSignal }) =>
      call<Body>(name, path, { ...options, signal }),
  });

  return {
    /** The key of a query, for key factories. Without options it matches every query of the path. */
    queryKey: <N extends Name, P extends Path<N>>(name: N, path: P, options?: Options<N, P>) =>
      keyOf(name, path, options),

    useQuery<N extends Name, P extends Path<N>, Data = Reply<N, P>>(
      name: N,
      path: P,
      ...[options, more]: Arguments<
        Options<N, P>,
        [more?: Omit<UseQueryOptions<Reply<N, P>, Error, Data>, Own>]
      >
    ) {
      return useQuery<Reply<N, P>, Error, Data>({
        ...query<Reply<N, P>>(name, path, options),
        ...more,
      });
    },

    useSuspenseQuery<N extends Name, P extends Path<N>, Data = Reply<N, P>>(
      name: N,
      path: P,
      ...[options, more]: Arguments<
        Options<N, P>,
        [more?: Omit<UseSuspenseQueryOptions<Reply<N, P>, Error, Data>, Own>]
      >
    ) {
      return useSuspenseQuery<Reply<N, P>, Error, Data>({
        ...query<Reply<N, P>>(name, path, options),
        ...more,
      });
    },

    /** Pages a list by a query parameter, "cursor" by default. The first page is requested without it. */
    useInfiniteQuery<N extends Name, P extends Path<N>, Data = InfiniteData<Reply<N, P>>>(
      name: N,
      path: P,
      options: Options<N, P>,
      {
        pageParamName = "cursor",
        ...more
      }: Omit<
        UseInfiniteQueryOptions<Reply<N, P>, Error, Data, readonly unknown[], unknown>,
        Own | "initialPageParam"
      > & { initialPageParam?: unknown; pageParamName?: string },
    ) {
      const { params } = options as { params?: { query?: object } };
      return useInfiniteQuery({
        initialPageParam: undefined,
        ...more,
        // Pages have another shape than a plain query's reply, so the two must not share an entry.
        queryKey: [name, path, options, "pages"],
        queryFn: ({ pageParam, signal }) =>
          call<Reply<N, P>>(name, path, {
            ...options,
            params: { ...params, query: { ...params?.query, [pageParamName]: pageParam } },
            signal,
          }),
      });
    },

    useMutation<N extends Name, P extends Path<N>, Context = unknown>(
      name: N,
      path: P,
      more: Omit<
        MutationOptions<Reply<N, P>, Error, Arguments<Options<N, P>>[0], Context>,
        "mutationKey" | "mutationFn"
      >,
    ) {
      return useMutation({
        mutationKey: [name, path],
        mutationFn: (options) => call<Reply<N, P>>(name, path, options),
        ...more,
      });
    },
  };
}

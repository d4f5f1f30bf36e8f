import {
  useInfiniteQuery,
  useMutation,
  useQuery,
  useSuspenseQuery,
  type InfiniteData,
  type UseInfiniteQueryOptions,
  type UseMutationOptions,
  type UseQueryOptions,
  type UseSuspenseQueryOptions,
} from "@tanstack/react-query";
import type { Arguments, Method, OptionsOf, PathOf, ReplyOf } from "./endpoints";
import type { ApiFailure } from "./errors";
import type { ApiResult, RestClient } from "./restClient";
import { unwrap } from "./unwrap";

type Name = Lowercase<Method>;
type Path<N extends Name> = PathOf<Uppercase<N>>;
type Options<N extends Name, P extends string> = OptionsOf<Uppercase<N>, P>;
/** The whole body of a reply; null when there was none, which the query cache can hold. */
type Reply<N extends Name, P extends string> = NonNullable<ReplyOf<Uppercase<N>, P>> | null;
/** What a query fails with: the backend's words, or the `Error` of a call without a reply. */
type Failure = ApiFailure | Error;

type Own = "queryKey" | "queryFn";
type AnyCall = (path: string, options?: object) => Promise<ApiResult<unknown>>;

/**
 * Queries are cached under [method, path, options], or [method, path] without options, as in
 * `queryClient.invalidateQueries({ queryKey: ["get", "/v1/users/profile/me"] })`.
 */
export function bindQueries(client: RestClient) {
  const call = async <Body>(name: Name, path: string, options?: object) => {
    const send = client[name.toUpperCase() as Method] as unknown as AnyCall;
    return (unwrap(await send(path, options)) ?? null) as Body;
  };

  const query = <Body>(name: Name, path: string, options?: object) => ({
    queryKey: options === undefined ? [name, path] : [name, path, options],
    queryFn: ({ signal }: { signal: AbortSignal }) =>
      call<Body>(name, path, { ...options, signal }),
  });

  return {
    useQuery<N extends Name, P extends Path<N>, Data = Reply<N, P>>(
      name: N,
      path: P,
      ...[options, more]: Arguments<
        Options<N, P>,
        [more?: Omit<UseQueryOptions<Reply<N, P>, Failure, Data>, Own>]
      >
    ) {
      return useQuery<Reply<N, P>, Failure, Data>({
        ...query<Reply<N, P>>(name, path, options),
        ...more,
      });
    },

    useSuspenseQuery<N extends Name, P extends Path<N>, Data = Reply<N, P>>(
      name: N,
      path: P,
      ...[options, more]: Arguments<
        Options<N, P>,
        [more?: Omit<UseSuspenseQueryOptions<Reply<N, P>, Failure, Data>, Own>]
      >
    ) {
      return useSuspenseQuery<Reply<N, P>, Failure, Data>({
        ...query<Reply<N, P>>(name, path, options),
        ...more,
      });
    },

    /** Pages a list by a query parameter, "cursor" unless another is named, that is 0 for the first page. */
    useInfiniteQuery<N extends Name, P extends Path<N>, Data = InfiniteData<Reply<N, P>>>(
      name: N,
      path: P,
      options: Options<N, P>,
      {
        pageParamName = "cursor",
        ...more
      }: Omit<
        UseInfiniteQueryOptions<Reply<N, P>, Failure, Data, readonly unknown[], unknown>,
        Own | "initialPageParam"
      > & { initialPageParam?: unknown; pageParamName?: string },
    ) {
      const { params } = options as { params?: { query?: object } };
      return useInfiniteQuery({
        initialPageParam: 0,
        ...more,
        queryKey: [name, path, options],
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
      more?: Omit<
        UseMutationOptions<Reply<N, P>, Failure, Arguments<Options<N, P>>[0], Context>,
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

import {
  queryOptions,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
  type InfiniteData,
  type QueryClient,
  type QueryKey,
  type QueryState,
  type UseInfiniteQueryResult,
  type UseQueryOptions,
} from "@tanstack/react-query";
import type { CursorPage, MyGroupsParams, PageParams } from "./model";
import { luckyDrawService as service, type SearchParams } from "./service";

const all = ["luckyDraw"] as const;

export const luckyDrawKeys = {
  all,
  weeklyStats: () => [...all, "weeklyStats"],
  draftGroup: () => [...all, "draftGroup"],
  groupInfo: (codeOrId: string) => [...all, "groupInfo", codeOrId],
  userClaimStatus: (codeOrId: string) => [...all, "userClaimStatus", codeOrId],
  myGroups: () => [...all, "myGroups"],
  joinedGroups: () => [...all, "joinedGroups"],
  cancelledGroup: (groupId: string) => [...all, "cancelledGroup", groupId],
  joiners: (groupId: string, search = "") => [...all, "joiners", groupId, search],
  winners: (groupId: string, search = "") => [...all, "winners", groupId, search],
};

const PAGE_SIZE = 20;
const listTimes = { staleTime: 30_000, gcTime: 300_000 };
const groupTimes = { staleTime: 10_000, gcTime: 300_000 };
const claimStatusTimes = { staleTime: 5000, gcTime: 120_000 };

type Id = string | null | undefined;

export const useGetWeeklyStats = () =>
  useQuery({
    queryKey: luckyDrawKeys.weeklyStats(),
    queryFn: service.getWeeklyStats,
    ...listTimes,
    refetchInterval: 30_000,
  });

export const draftGroupQuery = queryOptions({
  queryKey: luckyDrawKeys.draftGroup(),
  queryFn: service.getMyDraftGroup,
  ...listTimes,
});

export const useGetDraftGroup = () => useQuery(draftGroupQuery);

const groupQuery = (shareCode: string) =>
  queryOptions({
    queryKey: luckyDrawKeys.groupInfo(shareCode),
    // Without a code there is no draw, which a disabled query could never say.
    queryFn: () => (shareCode ? service.getLuckyDrawInfo(shareCode) : null),
    ...groupTimes,
  });

export const claimStatusQuery = (shareCode: string) =>
  queryOptions({
    queryKey: luckyDrawKeys.userClaimStatus(shareCode),
    queryFn: () => (shareCode ? service.getUserClaimStatus(shareCode) : null),
    ...claimStatusTimes,
  });

export const prefetchLuckyDrawInfo = (client: QueryClient, shareCode: string) =>
  client.prefetchQuery(groupQuery(shareCode));

export const prefetchUserClaimStatus = (client: QueryClient, shareCode: string) =>
  client.prefetchQuery(claimStatusQuery(shareCode));

/**
 * A link is often opened within seconds after its draw was made and went live, which a replica may not
 * know yet. So an answer from the time before is read five times more. Meanwhile it counts as unknown,
 * unless the draw is missing: most often such a link is simply wrong.
 */
function useUntilLive<Data>(
  options: UseQueryOptions<Data, Error, Data, string[]>,
  isOld: (data: Data) => boolean,
) {
  const client = useQueryClient();
  const isReadAgain = (state: QueryState<Data> | undefined) =>
    state?.data !== undefined && isOld(state.data) && state.dataUpdateCount <= 5;
  const query = useQuery({
    ...options,
    // The query client repeats failed reads, with growing waits.
    refetchInterval: ({ state }) => state.status === "success" && isReadAgain(state) && 3000,
  });
  const isUnknown = query.data !== null && isReadAgain(client.getQueryState(options.queryKey));
  return {
    ...query,
    data: isUnknown ? undefined : query.data,
    isSuccess: query.isSuccess && !isUnknown,
  };
}

export const useGetLuckyDrawInfo = (shareCode: Id, enabled = true) =>
  useUntilLive(
    { ...groupQuery(shareCode ?? ""), enabled },
    (draw) => !draw || draw.status === "DRAFT",
  );

export function useGetUserClaimStatus(shareCode: Id, enabled = true) {
  const { data: draw } = useQuery({ ...groupQuery(shareCode ?? ""), enabled: false });
  return useUntilLive(
    { ...claimStatusQuery(shareCode ?? ""), enabled },
    (standing) =>
      !standing || (standing.claimStatus === "GROUP_NOT_ACTIVE" && draw?.status === "ACTIVE"),
  );
}

export const useGetLuckyDrawInfoByGroupId = (groupId: Id, enabled = true) =>
  useQuery({
    queryKey: luckyDrawKeys.groupInfo(groupId ?? ""),
    queryFn: () => service.getLuckyDrawInfoByGroupId(groupId ?? ""),
    ...groupTimes,
    enabled: enabled && !!groupId,
  });

export const useGetUserClaimStatusByGroupId = (groupId: Id, enabled = true) =>
  useQuery({
    queryKey: luckyDrawKeys.userClaimStatus(groupId ?? ""),
    queryFn: () => service.getUserClaimStatusByGroupId(groupId ?? ""),
    ...claimStatusTimes,
    enabled: enabled && !!groupId,
  });

/** A single page. Its key is longer than that of the infinite list, whose data has another shape. */
export const useGetMyGroups = (params: MyGroupsParams = {}) =>
  useQuery({
    queryKey: [...luckyDrawKeys.myGroups(), params, "page"],
    queryFn: () => service.getMyGroups(params),
    ...listTimes,
  });

const useCursorPages = <Item>(
  queryKey: QueryKey,
  getPage: (cursor: string | undefined) => Promise<CursorPage<Item>>,
  options: typeof listTimes & { enabled?: boolean },
) =>
  useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam }) => getPage(pageParam),
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ hasMore, nextCursor }) => (hasMore && nextCursor) || undefined,
    ...options,
  });

/** The items of all loaded pages. */
export const itemsOf = <Item>(data: InfiniteData<CursorPage<Item>> | undefined) =>
  data?.pages.flatMap((page) => page.data) ?? [];

/** The paging state of an infinite list. `handleLoadMore` never starts a second request. */
export function pagingOf({
  isLoading,
  isFetchingNextPage,
  hasNextPage,
  fetchNextPage,
}: UseInfiniteQueryResult) {
  function handleLoadMore() {
    if (hasNextPage && !isFetchingNextPage) void fetchNextPage({ cancelRefetch: false });
  }
  return { isLoading, isFetchingNextPage, hasNextPage, fetchNextPage, handleLoadMore };
}

export const useGetMyGroupsInfinite = (params: MyGroupsParams = {}) =>
  useCursorPages(
    [...luckyDrawKeys.myGroups(), params],
    (cursor) => service.getMyGroups({ limit: PAGE_SIZE, ...params, cursor }),
    listTimes,
  );

export const useGetJoinedGroupsInfinite = (params: PageParams = {}) =>
  useCursorPages(
    [...luckyDrawKeys.joinedGroups(), params],
    (cursor) => service.getJoinedGroups({ limit: PAGE_SIZE, ...params, cursor }),
    listTimes,
  );

interface PeopleOptions {
  groupId: Id;
  search?: string | undefined;
  limit?: number | undefined;
  enabled?: boolean | undefined;
}

function usePeople<Item>(
  list: "joiners" | "winners",
  getPage: (groupId: string, page: PageParams) => Promise<CursorPage<Item>>,
  searchPage: (groupId: string, search: SearchParams) => Promise<CursorPage<Item>>,
  { groupId, search = "", limit = PAGE_SIZE, enabled = true }: PeopleOptions,
) {
  const query = search.trim();
  return useCursorPages<Item>(
    luckyDrawKeys[list](groupId ?? "", query),
    async (cursor) => {
      if (!groupId) return { data: [], hasMore: false };
      return query
        ? searchPage(groupId, { query, cursor: cursor ?? "", limit })
        : getPage(groupId, { cursor, limit });
    },
    { ...groupTimes, enabled: enabled && !!groupId },
  );
}

export const useGetJoinersInfinite = (options: PeopleOptions) =>
  usePeople("joiners", service.getJoiners, service.searchJoiners, options);

export const useGetWinnersInfinite = (options: PeopleOptions) =>
  usePeople("winners", service.getWinners, service.searchWinners, options);

import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { useLastData } from "@/core/reads";
import {
  mapParticipatingFilterToParams,
  type ParticipatingFilter,
} from "@/features/luckydraw/lists/filters";
import { itemsOf, luckyDrawKeys, useGetJoinedGroupsInfinite } from "@/features/luckydraw/queries";
import { luckyDrawService } from "@/features/luckydraw/service";
import { arrangeJoinedDraws, findNextActiveDraw } from "./participatingDraws";

/** The draws that the user has joined. All filters share one cached list; `query` is for `PagedList`. */
export function useParticipatingDraws({ filter }: { filter: ParticipatingFilter }) {
  const query = useGetJoinedGroupsInfinite(mapParticipatingFilterToParams(filter));
  const { data, isLoading, isFetchingNextPage, hasNextPage } = query;
  return {
    query,
    participatingDraws: useMemo(() => arrangeJoinedDraws(itemsOf(data), filter), [data, filter]),
    isLoading,
    isFetchingNextPage,
    hasNextPage,
    refetch: async () => void (await query.refetch()),
    loadMore() {
      if (hasNextPage && !isFetchingNextPage) void query.fetchNextPage({ cancelRefetch: false });
    },
  };
}

/** The joined draw that needs the user next. The search sends requests, so lists don't run it. */
export function useNextActiveDraw() {
  const { participatingDraws, query } = useParticipatingDraws({ filter: "upcoming" });
  const search = useQuery({
    // A refetch may return an equal list although the user has drawn since, hence `dataUpdatedAt`.
    queryKey: [...luckyDrawKeys.all, "nextJoined", query.dataUpdatedAt],
    queryFn: ({ signal }) =>
      findNextActiveDraw(
        participatingDraws,
        (shareCode) => luckyDrawService.getUserClaimStatus(shareCode),
        () => signal.aborted,
      ),
    enabled: query.data !== undefined,
    staleTime: Infinity,
    gcTime: 0,
  });
  return useLastData(search).data;
}

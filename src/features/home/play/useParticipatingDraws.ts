import { useEffect, useMemo, useState } from "react";
import {
  mapParticipatingFilterToParams,
  type ParticipatingFilter,
} from "@/features/luckydraw/lists/filters";
import type { JoinedLuckyDraw } from "@/features/luckydraw/model";
import { itemsOf, useGetJoinedGroupsInfinite } from "@/features/luckydraw/queries";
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
  const [nextActiveDraw, setNextActiveDraw] = useState<JoinedLuckyDraw | null>(null);

  useEffect(() => {
    let isSuperseded = false;
    void findNextActiveDraw(
      participatingDraws,
      (shareCode) => luckyDrawService.getUserClaimStatus(shareCode),
      () => isSuperseded,
    ).then((draw) => isSuperseded || setNextActiveDraw(draw));
    return () => void (isSuperseded = true);
    // A refetch may return an equal list although the user has drawn since, hence `dataUpdatedAt`.
  }, [participatingDraws, query.dataUpdatedAt]);

  return nextActiveDraw;
}

import { useState } from "react";
import { useProfile } from "@/core/profile";
import type { UserClaimStatusResponse } from "./model";
import { itemsOf, pagingOf, useGetWinnersInfinite } from "./queries";
import type { TokenSource } from "./useTokenDisplay";
import { buildWinnerRows, type WinnerRow } from "./winners";

interface WinnersOptions extends TokenSource, UserClaimStatusResponse {
  groupId: string;
  enabled?: boolean;
}

const keyExtractor = ({ id }: WinnerRow) => id;

/** The searchable winners of a draw. Pass `query` to `PagedList`, which does the paging. */
export function useWinnersData({
  groupId,
  enabled = true,
  claimStatus,
  userLuckyDraw,
  ...token
}: WinnersOptions) {
  const [searchQuery, setSearchQuery] = useState("");
  const isSearching = searchQuery.trim() !== "";
  const { profile } = useProfile();
  const query = useGetWinnersInfinite({ groupId, search: searchQuery, enabled });
  const viewer = isSearching ? undefined : { claimStatus, userLuckyDraw, profile };
  const winners = buildWinnerRows(itemsOf(query.data), token, viewer);
  return {
    winners,
    ...pagingOf(query),
    query,
    searchQuery,
    setSearchQuery,
    isSearching,
    keyExtractor,
  };
}

import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { fetchClient } from "@/core/api/client";
import { unwrapData } from "@/core/api/unwrap";
import { cursorPages } from "../paging";

interface Score {
  username: string | null;
  inviteCode: string | null;
  inviteCount: number;
  /** Cards activated by the invited users. The ranking is by this number. */
  cardActivationCount: number;
}

export interface ReferralLeaderboardEntry extends Score {
  rank: number;
}

export interface ReferralLeaderboardMe extends Score {
  /** Null or 0 while the user has no rank. */
  rank: number | null;
  moreToTop10?: number | null;
  avatar: string | null;
}

interface RankingQuery {
  sortBy?: "cardActivationCount";
  sortOrder?: "desc";
  activationStartTime?: string;
  activationEndTime?: string;
}

export type StandingQuery = RankingQuery & { page?: number; pageSize?: number };
export type FullRankingQuery = RankingQuery & { limit?: number; cursor?: string | undefined };

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/universal-referrals/me/leaderboard": {
      query: StandingQuery;
      data: { items?: ReferralLeaderboardEntry[] | null; me?: ReferralLeaderboardMe | null };
    };
    "GET /v1/universal-referrals/leaderboard/full": {
      query: FullRankingQuery;
      data: { items: ReferralLeaderboardEntry[] | null; nextCursor?: string | null };
    };
  }
}

export const getMyReferralLeaderboard = async (query: StandingQuery) =>
  unwrapData(
    await fetchClient.GET("/v1/universal-referrals/me/leaderboard", { params: { query } }),
    { failed: "Failed to get leaderboard", missing: "Leaderboard response missing data" },
  );

export const getFullReferralLeaderboard = async (query: FullRankingQuery) =>
  unwrapData(
    await fetchClient.GET("/v1/universal-referrals/leaderboard/full", { params: { query } }),
    { failed: "Failed to get full leaderboard", missing: "Full leaderboard response missing data" },
  );

const all = ["referralLeaderboard"];

export const referralLeaderboardKeys = {
  all,
  me: (params: StandingQuery) => [...all, "me", params],
  full: (params: FullRankingQuery) => [...all, "full", params],
};

export const useMyReferralLeaderboard = (params: StandingQuery = {}) =>
  useQuery({
    queryKey: referralLeaderboardKeys.me(params),
    queryFn: () => getMyReferralLeaderboard(params),
    staleTime: 60_000,
  });

export const useFullReferralLeaderboardInfinite = (params: FullRankingQuery) =>
  useInfiniteQuery({
    queryKey: referralLeaderboardKeys.full(params),
    queryFn: ({ pageParam }) => getFullReferralLeaderboard({ ...params, cursor: pageParam }),
    ...cursorPages,
    staleTime: 60_000,
  });

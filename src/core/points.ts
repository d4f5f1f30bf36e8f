import {
  useInfiniteQuery,
  useQuery,
  useQueryClient,
  type UseQueryOptions,
} from "@tanstack/react-query";
import { useMemo } from "react";
import { fetchClient } from "./api/client";
import { unwrapData } from "./api/unwrap";
import { logger } from "./logger";
import { signedInUserId } from "./session/tokenManager";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/points/balance": { data: PointsBalance };
    "GET /v1/points/earnings": { query: { skip: number; take: number }; data: PointsEarning[] };
  }
}

export interface PointsBalance {
  /** The user's total. */
  totalPoint: number;
  /** What can be spent now. */
  availablePoint: number;
  frozenPoint: number;
  usedPoint: number;
  tier: string;
}

export interface PointsEarning {
  id: string;
  earnedPoint: number;
  campaign?: { name: string } | null;
  createdAt?: string | null;
}

export const pointsKeys = {
  all: ["points"],
  balance: (userId: string) => [...pointsKeys.all, "balance", userId],
  earnings: (userId: string) => [...pointsKeys.all, "earnings", userId],
};

const log = logger.child({ service: "PointsService" });

/** `userId` goes into the log only: the access token tells the backend whose points are meant. */
export const pointsService = {
  async getBalance(userId: string) {
    const result = await fetchClient.GET("/v1/points/balance");
    const { error } = result;
    if (error) log.error("Failed to get points balance", { error, userId });
    return unwrapData(result, { missing: "No data returned from getBalance" });
  },

  async getEarnings(userId: string, skip = 0, take = 20) {
    const query = { skip, take };
    const result = await fetchClient.GET("/v1/points/earnings", { params: { query } });
    const { error } = result;
    if (error) log.error("Failed to get points earnings", { error, userId, ...query });
    return unwrapData(result, "No data returned from getEarnings");
  },
};

type BalanceOptions = Omit<UseQueryOptions<PointsBalance>, "queryKey" | "queryFn" | "enabled"> & {
  enabled?: boolean;
};

/** The signed-in user's points. Every screen reads them here, so all show the same number. */
export function usePointsBalance({ enabled = true, ...options }: BalanceOptions = {}) {
  const userId = signedInUserId();
  return useQuery({
    staleTime: 300_000,
    ...options,
    queryKey: pointsKeys.balance(userId),
    queryFn: () => pointsService.getBalance(userId),
    enabled: enabled && Boolean(userId),
  });
}

/** What the signed-in user earned points for, page by page. */
export function usePointsEarnings({ pageSize = 20, enabled = true } = {}) {
  const userId = signedInUserId();
  return useInfiniteQuery({
    queryKey: pointsKeys.earnings(userId),
    queryFn: ({ pageParam: skip }) => pointsService.getEarnings(userId, skip, pageSize),
    initialPageParam: 0,
    // The reply has no total: only a page that isn't full shows the end.
    getNextPageParam: (lastPage, pages) =>
      lastPage.length === pageSize ? pages.flat().length : null,
    enabled: enabled && Boolean(userId),
    staleTime: 60_000,
  });
}

/** Invalidates the cached points. The `userId` argument is used only while nobody is signed in. */
export function useInvalidatePointsQueries() {
  const client = useQueryClient();
  return useMemo(() => {
    const invalidate = (queryKey: string[]) => client.invalidateQueries({ queryKey });
    const idOr = (userId = "") => signedInUserId() || userId;
    return {
      invalidateBalance: (userId?: string) => invalidate(pointsKeys.balance(idOr(userId))),
      invalidateEarnings: (userId?: string) => invalidate(pointsKeys.earnings(idOr(userId))),
      invalidateAll: () => invalidate(pointsKeys.all),
    };
  }, [client]);
}

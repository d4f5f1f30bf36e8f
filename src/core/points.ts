import { useQuery, useQueryClient, type UseQueryOptions } from "@tanstack/react-query";
import { useMemo } from "react";
import { fetchClient } from "./api/client";
import { unwrapData } from "./api/unwrap";
import { signedInUserId } from "./userStorage";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/points/balance": { data: PointsBalance };
  }
}

export interface PointsBalance {
  /** All that the user has. */
  totalPoint: number;
  /** What can be spent now. */
  availablePoint: number;
  frozenPoint: number;
  usedPoint: number;
  tier: string;
}

export const pointsKeys = {
  all: ["points"],
  balance: (userId: string) => [...pointsKeys.all, "balance", userId],
  earnings: (userId: string) => [...pointsKeys.all, "earnings", userId],
};

async function getPointsBalance() {
  const result = await fetchClient.GET("/v1/points/balance");
  return unwrapData(result, "No data returned from getBalance");
}

type BalanceOptions = Omit<UseQueryOptions<PointsBalance>, "queryKey" | "queryFn" | "enabled"> & {
  enabled?: boolean;
};

/** The signed-in user's points. Every screen reads them here, so all show the same number. */
export function usePointsBalance({ enabled = true, ...options }: BalanceOptions = {}) {
  const userId = signedInUserId();
  return useQuery({
    ...options,
    queryKey: pointsKeys.balance(userId ?? ""),
    queryFn: getPointsBalance,
    enabled: enabled && Boolean(userId),
  });
}

/** Invalidates the cached points. The `userId` argument is used only while nobody is signed in. */
export function useInvalidatePointsQueries() {
  const client = useQueryClient();
  return useMemo(() => {
    const invalidate = (queryKey: string[]) => client.invalidateQueries({ queryKey });
    const idOr = (userId = "") => signedInUserId() ?? userId;
    return {
      invalidateBalance: (userId?: string) => invalidate(pointsKeys.balance(idOr(userId))),
      invalidateEarnings: (userId?: string) => invalidate(pointsKeys.earnings(idOr(userId))),
      invalidateAll: () => invalidate(pointsKeys.all),
    };
  }, [client]);
}

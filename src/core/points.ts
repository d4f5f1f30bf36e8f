import { useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { tokenManager } from "./session/tokenManager";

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

/** `useUserAccount` keeps the balance a second time, under its call. */
const balanceCall = ["get", "/v1/points/balance"];

/** Lets the points be read again. The user id counts only while nobody is signed in. */
export function useInvalidatePointsQueries() {
  const client = useQueryClient();
  return useMemo(() => {
    const invalidate = (...keys: string[][]) =>
      Promise.all(keys.map((queryKey) => client.invalidateQueries({ queryKey })));
    const idOr = (userId = "") => tokenManager.getCredentials()?.userId ?? userId;
    return {
      invalidateBalance: (userId?: string) =>
        invalidate(pointsKeys.balance(idOr(userId)), balanceCall),
      invalidateEarnings: (userId?: string) => invalidate(pointsKeys.earnings(idOr(userId))),
      invalidateAll: () => invalidate(pointsKeys.all, balanceCall),
    };
  }, [client]);
}

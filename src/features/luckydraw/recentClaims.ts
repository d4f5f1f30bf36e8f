import { useQuery, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { baseUnits } from "@/core/api/schemas";
import { unwrapData } from "@/core/api/unwrap";
import { logger } from "@/core/logger";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/luckydraw/claims/recent": { data: { data?: RecentClaim[] | null } };
  }
}

/** One of the latest claims in anybody's draw. */
export interface RecentClaim {
  username: string;
  avatarUrl: string;
  claimedAt: string;
  tokenAddress: string | null;
  chainType: string;
  /** In base units. */
  amount: string;
}

const log = logger.child({ service: "RecentClaimsService" });
const schema = z.object({ data: z.array(z.object({ amount: baseUnits })).nullish() });

export const recentClaimsService = {
  async getRecentClaims(this: void) {
    const failed = "Failed to get recent claims";
    const result = await fetchClient.GET("/v1/luckydraw/claims/recent");
    if (result.error !== undefined) log.error(failed, result.error);
    const missing = "No data returned from getRecentClaims";
    return unwrapData(result, { failed, missing }, schema).data ?? [];
  },
};

export const recentClaimsKeys = {
  all: ["recentClaims"],
  list: () => [...recentClaimsKeys.all, "list"],
};

export const useRecentClaims = (enabled = true) =>
  useQuery({
    queryKey: recentClaimsKeys.list(),
    queryFn: recentClaimsService.getRecentClaims,
    enabled,
    staleTime: 30_000,
    gcTime: 300_000,
    refetchInterval: 30_000,
    // Every read renders the claims anew, even if there is no other: "5 minutes ago" doesn't hold for long.
    structuralSharing: false,
  });

export function useInvalidateRecentClaimsQueries() {
  const client = useQueryClient();
  return {
    invalidateList: () => client.invalidateQueries({ queryKey: recentClaimsKeys.list() }),
    invalidateAll: () => client.invalidateQueries({ queryKey: recentClaimsKeys.all }),
  };
}

import { $api } from "./api/client";
import { rawMessageOf } from "./api/errors";
import { payloadOf } from "./api/unwrap";
import { usePointsBalance } from "./points";
import { CACHE_TIMES, ERROR_MESSAGES } from "./profile";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/invitations/codes/me": { data: InvitationCode };
  }
}

/** The user's own invitation code, the last part of their invite links. */
export interface InvitationCode {
  code: string;
  currentUses?: number;
  maxUses?: number;
}

/** The user's profile, points and invitation code side by side. */
export function useUserAccount({
  enabled = true,
  staleTime = CACHE_TIMES.QUERY.STALE_TIME,
  cacheTime = CACHE_TIMES.QUERY.CACHE_TIME,
}: { enabled?: boolean; staleTime?: number; cacheTime?: number } = {}) {
  const options = { enabled, staleTime, gcTime: cacheTime };

  const profile = $api.useQuery("get", "/v1/users/profile/me", undefined, {
    ...options,
    select: (reply) => payloadOf(reply),
  });
  const points = usePointsBalance(options);
  const invitation = $api.useQuery("get", "/v1/invitations/codes/me", undefined, {
    ...options,
    select: (reply) => payloadOf(reply),
  });

  const reads = [profile, points, invitation];
  const errors = reads
    .filter(({ error }) => error)
    .map(({ error }) => rawMessageOf(error, ERROR_MESSAGES.FETCH_PROFILE_FAILED));

  return {
    profile: profile.data,
    points: points.data,
    invitationCode: invitation.data,
    isLoading: reads.some(({ isLoading }) => isLoading),
    isRefreshing: false,
    error: errors.length > 0 ? errors.join("; ") : null,
    refetchProfile: profile.refetch,
    refetchPoints: points.refetch,
    refetchInvitation: invitation.refetch,
    refetchAll: () => reads.forEach(({ refetch }) => void refetch()),
  };
}

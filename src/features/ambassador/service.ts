import { fetchClient } from "@/core/api/client";
import { unwrapOrNull } from "@/core/api/unwrap";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/ambassador/profile/me": { data: AmbassadorProfile };
  }
}

export interface AmbassadorProfile {
  isAmbassador: boolean;
  inviteCode?: string | null;
  /** How many users are bound to the invite code. */
  referralCount: number;
}

/** Null for a user who has no ambassador profile. */
export const getMyProfile = async () =>
  unwrapOrNull(
    await fetchClient.GET("/v1/ambassador/profile/me"),
    "Failed to load ambassador profile",
  );

import { fetchClient } from "@/core/api/client";
import { unwrap } from "@/core/api/unwrap";

export interface InviteContext {
  hasInviteContext?: boolean;
  /** "FRIDAY_DRAW", "LUCKY_DRAW" or another kind, which leads nowhere. */
  sourceType?: string;
  metadata?: unknown;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/universal-referrals/me/invite-context": { data: InviteContext };
  }
}

/** The screen for the invitation that a new user signed up with. */
export function resolvePostSignupInviteDestination(context: InviteContext | null | undefined) {
  if (context?.hasInviteContext !== true) return undefined;
  const { metadata } = context;
  const codes = (Array.isArray(metadata) ? {} : (metadata ?? {})) as Record<string, unknown>;
  const usable = (code: unknown) => (typeof code === "string" && code.trim()) || undefined;

  const inviteCode = usable(codes["originalInviteCode"]);
  if (context.sourceType === "FRIDAY_DRAW" && inviteCode) {
    return { pathname: "/fridaydraw/help/reveal", params: { inviteCode } } as const;
  }
  const code = usable(codes["shareCode"]);
  if (context.sourceType === "LUCKY_DRAW" && code) {
    return { pathname: "/luckydraw/claim/[code]", params: { code } } as const;
  }
  return undefined;
}

export async function getPostSignupInviteDestination() {
  const result = await fetchClient.GET("/v1/universal-referrals/me/invite-context");
  return resolvePostSignupInviteDestination(unwrap(result, "Failed to check invite context")?.data);
}

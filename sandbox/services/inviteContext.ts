import type { Person } from "../people";
import { ok, type Call, type World } from "../world";
import { signedIn } from "./session";

export interface InviteContext {
  sourceType: "FRIDAY_DRAW" | "LUCKY_DRAW" | "REFERRAL";
  metadata: { originalInviteCode?: string; shareCode?: string };
}

/** The invitation through which each person signed up. */
const service = (world: World) => {
  const contexts = new Map<string, InviteContext>();
  return {
    remember: ({ id }: Person, context: InviteContext) => void contexts.set(id, context),
    routes: {
      "GET /backend/v1/universal-referrals/me/invite-context": (call: Call) => {
        const context = contexts.get(signedIn(world, call).id);
        return ok({ hasInviteContext: context !== undefined, ...context });
      },
    },
  };
};

export default service;

import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";

export interface AmbassadorProfile {
  isAmbassador: boolean;
  inviteCode: string;
  referralCount: number;
}

/** Who is an ambassador. In a new world that is Bo. */
const service = (world: World) => {
  const profiles = new Map<string, AmbassadorProfile>();

  function appoint({ id, username }: Person) {
    const inviteCode = username.split(".")[0]!.toUpperCase().padEnd(6, "0");
    profiles.set(id, { isAmbassador: true, inviteCode, referralCount: 0 });
  }
  appoint(world.people[1]!);

  return {
    appoint,
    profileOf: ({ id }: Person) => profiles.get(id),
    routes: {
      "GET /backend/v1/ambassador/profile/me": (call: Call) => {
        const profile = profiles.get(signedIn(world, call).id);
        if (!profile) throw new Refusal(404, "Ambassador profile not found");
        return ok(profile);
      },
    },
  };
};

export default service;

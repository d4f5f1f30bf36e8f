import type { Person } from "../../people";
import { Refusal, type Call, type World } from "../../world";
import keys from "../keys";
import { signedIn } from "../session";

/** The ways in which a person can prove who they are: their e-mail address, and any passkeys. */
const service = (world: World) => {
  /** By the id of the key service's authenticator. */
  const passkeys = new Map<string, Person>();
  const passkey = (id: string) => ({ id, type: "PASSKEY", state: "ACTIVE" });

  return {
    routes: {
      "GET /backend/v1/auth/identities": (call: Call) => {
        const person = signedIn(world, call);
        const own = [...passkeys].filter(([, owner]) => owner === person);
        const email = { id: person.id, type: "EMAIL", state: "ACTIVE" };
        return { identities: [email, ...own.map(([id]) => passkey(id))] };
      },

      "POST /backend/v1/auth/identities/complete": (call: Call) => {
        const person = signedIn(world, call);
        if (call.body?.method !== "PASSKEY") throw new Refusal(400, "method must be PASSKEY");
        const id = String(call.body.credentials?.authenticatorId);
        if (world.use(keys).ownerOfAuthenticator(id) !== person) {
          throw new Refusal(400, "Authenticator not found");
        }
        passkeys.set(id, person);
        return passkey(id);
      },
    },
  };
};

export default service;

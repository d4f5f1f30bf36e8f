import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

/** The devices registered for push notifications. */
const service = (world: World) => {
  const owners = new Map<string, Person>();

  const tokenOf = ({ body }: Call): string => {
    const token: unknown = body?.expoToken;
    if (typeof token === "string" && /^Expo(nent)?PushToken\[.+\]$/.test(token)) return token;
    throw new Refusal(400, "expoToken must be a push token");
  };

  return {
    devicesOf: (person: Person) =>
      [...owners].filter(([, owner]) => owner.id === person.id).map(([token]) => token),
    routes: {
      "POST /backend/notifications/push/register": (call: Call) => {
        const person = signedIn(world, call);
        if (!/^[a-z]+$/.test(call.body?.platform)) throw new Refusal(400, "platform is required");
        // A device belongs to whoever signed in on it last.
        owners.set(tokenOf(call), person);
        return ok();
      },
      "POST /backend/notifications/push/unregister": (call: Call) => {
        const person = signedIn(world, call);
        const token = tokenOf(call);
        if (owners.get(token) !== person) throw new Refusal(404, "This device is not registered");
        owners.delete(token);
        return ok();
      },
    },
  };
};

export default service;

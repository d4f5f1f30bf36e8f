import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

const profileOf = ({ id: _, avatarUrl, emailSearchDisabled = false, ...person }: Person) => ({
  ...person,
  emailSearchDisabled,
  avatarUrl: avatarUrl ?? undefined,
});

const editable = {
  firstName: "string",
  lastName: "string",
  username: "string",
  avatarUrl: "string",
  emailSearchDisabled: "boolean",
};

/** The users' profiles. */
const service = (world: World) => ({
  routes: {
    "GET /backend/v1/users/profile/me": (call: Call) => ok(profileOf(signedIn(world, call))),

    "POST /backend/v1/users/profile/me": (call: Call) => {
      const person = signedIn(world, call);
      const changes = (call.body ?? {}) as Partial<Person>;
      for (const [field, value] of Object.entries(changes)) {
        const type = Object.hasOwn(editable, field) && editable[field as keyof typeof editable];
        if (!type) throw new Refusal(400, `property ${field} should not exist`);
        if (typeof value !== type) throw new Refusal(400, `${field} must be a ${type}`);
      }
      const { username } = changes;
      if (username === "") throw new Refusal(400, "username should not be empty");
      if (world.people.some((other) => other !== person && other.username === username)) {
        throw new Refusal(409, "Username already taken");
      }
      return ok(profileOf(Object.assign(person, changes)));
    },
  },
});

export default service;

import { createHash } from "node:crypto";
import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

const maxUses = 100;

/** Each person's invitation code. */
const service = (world: World) => {
  const codeOf = ({ id }: Person) =>
    createHash("sha256").update(id).digest("hex").slice(0, 8).toUpperCase();
  function ownerOf(code: string | undefined) {
    const owner = world.people.find((person) => codeOf(person) === code);
    if (!owner) throw new Refusal(404, "Invitation code not found");
    return owner;
  }
  const uses = new Map<string, number>();
  const usesOf = ({ id }: Person) => uses.get(id) ?? 0;
  world.events.on("invitationAccepted", ({ inviter }) => uses.set(inviter.id, usesOf(inviter) + 1));

  const recordOf = (owner: Person) => ({
    code: codeOf(owner),
    currentUses: usesOf(owner),
    maxUses,
    isActive: usesOf(owner) < maxUses,
  });

  return {
    codeOf,
    ownerOf,
    usesOf,
    routes: {
      "GET /backend/v1/invitations/codes/me": (call: Call) => ok(recordOf(signedIn(world, call))),
      "GET /backend/v1/invitations/codes/:code": (call: Call) => {
        signedIn(world, call);
        return ok(recordOf(ownerOf(call.params["code"])));
      },
    },
  };
};

export default service;

import { createHash } from "node:crypto";
import type { Person } from "../people";
import { ok, type Call, type World } from "../world";
import { signedIn } from "./session";

/** Each person's invitation code. */
const service = (world: World) => {
  const codeOf = ({ id }: Person) =>
    createHash("sha256").update(id).digest("hex").slice(0, 8).toUpperCase();
  return {
    codeOf,
    routes: {
      "GET /backend/v1/invitations/codes/me": (call: Call) =>
        ok({ code: codeOf(signedIn(world, call)), currentUses: 0, maxUses: 100 }),
    },
  };
};

export default service;

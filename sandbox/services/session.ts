import { randomUUID } from "node:crypto";
import { day } from "../clock";
import { action } from "../control/actions";
import type { Person } from "../people";
import { ok, Refusal, Reply, type Call, type World } from "../world";

/** One signed-in device of a person. */
interface Session {
  person: Person;
}

interface Token {
  session: Session;
  /** From this moment on the token is refused. */
  until: number;
}

/** A used refresh token stays valid this long, so that a renewal whose reply was lost can be repeated. */
const lostReplyGrace = 30_000;

const service = (world: World) => {
  const accessTokens = new Map<string, Token>();
  const refreshTokens = new Map<string, Token>();
  let maintenance = false;

  const unexpired = (token: Token | undefined) =>
    token && world.clock.now() < token.until ? token : undefined;

  function issue(session: Session, expiresIn = 3600) {
    const now = world.clock.now();
    const accessToken = `access-${randomUUID()}`;
    const refreshToken = `refresh-${randomUUID()}`;
    accessTokens.set(accessToken, { session, until: now + expiresIn * 1000 });
    refreshTokens.set(refreshToken, { session, until: now + 30 * day });
    return { accessToken, refreshToken, expiresIn, tokenType: "Bearer" };
  }

  function end(session: Session) {
    for (const tokens of [accessTokens, refreshTokens]) {
      for (const [text, token] of tokens) if (token.session === session) tokens.delete(text);
    }
  }

  function sessionOf(call: Call): Session {
    const [, text = ""] = /^Bearer (.+)$/.exec(call.headers["authorization"] ?? "") ?? [];
    const token = unexpired(accessTokens.get(text));
    if (!token) throw new Refusal(401, "Sign in to continue");
    return token.session;
  }

  return {
    /**
     * Starts a session and returns the credentials that the app stores. `expiresIn` is the first
     * access token's lifetime in seconds.
     */
    signIn(person: Person, { expiresIn = 3600 } = {}) {
      return { ...issue({ person }, expiresIn), userId: person.id };
    },
    /** Ends every session of a person, as an administrator or a changed password would. */
    signOutEverywhere(person: Person) {
      const sessions = new Set([...refreshTokens.values()].map(({ session }) => session));
      for (const session of sessions) if (session.person === person) end(session);
    },
    /** Makes the access tokens that are in use last longer. */
    extendAccess(milliseconds: number) {
      for (const token of accessTokens.values()) token.until += milliseconds;
    },
    personOf: (call: Call) => sessionOf(call).person,
    /** While it is on, every backend request gets status 503. */
    setMaintenance(on: boolean) {
      maintenance = on;
    },

    before: (call: Call) =>
      maintenance && call.path.startsWith("/backend/")
        ? new Reply(503, { status: "maintenance" })
        : undefined,

    controls: {
      title: "Backend",
      status: () => [maintenance ? "Under maintenance." : "Running."],
      actions: [
        action("Start maintenance", {}, () => void (maintenance = true)),
        action("End maintenance", {}, () => void (maintenance = false)),
      ],
    },

    routes: {
      "POST /backend/v1/auth/login/refresh": ({ body }: Call) => {
        const text: unknown = body?.refreshToken;
        if (typeof text !== "string") throw new Refusal(400, "refreshToken is required");
        const used = unexpired(refreshTokens.get(text));
        if (!used) throw new Refusal(401, "The session has ended");
        used.until = Math.min(used.until, world.clock.now() + lostReplyGrace);
        return ok(issue(used.session));
      },
      "POST /backend/v1/auth/login/logout": (call: Call) => {
        end(sessionOf(call));
        return ok();
      },
      "POST /control/maintenance": ({ body }: Call) => {
        maintenance = Boolean(body?.on);
        return { maintenance };
      },
    },
  };
};

export default service;

/** Returns the caller, or refuses with 401. Every protected handler begins with it. */
export const signedIn = (world: World, call: Call): Person => world.use(service).personOf(call);

/** Like `signedIn`, but also refuses with 403 unless the caller has the ADMIN role. */
export function signedInAdmin(world: World, call: Call): Person {
  const person = signedIn(world, call);
  if (!person.roles.includes("ADMIN")) throw new Refusal(403, "Insufficient permissions");
  return person;
}

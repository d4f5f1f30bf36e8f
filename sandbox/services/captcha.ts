import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { Refusal, Reply, type Call, type World } from "../world";

const widget = join(__dirname, "../captcha/widget.js");
const tokenLifetime = 120_000;

/** A stand-in for hCaptcha. A protected handler begins with `check`. */
const service = (world: World) => {
  const tokens = new Map<string, number>();
  let challenge = false;

  function issue() {
    const token = `P1_${randomUUID()}${randomUUID()}`;
    tokens.set(token, world.clock.now() + tokenLifetime);
    return token;
  }

  function answer({ body }: Call, passes: boolean) {
    if (typeof body?.sitekey !== "string" || !/^[\da-f-]{36}$/.test(body.sitekey)) {
      throw new Refusal(400, "invalid sitekey");
    }
    return { token: passes ? issue() : undefined };
  }

  return {
    /** Issues a valid token without the widget. */
    issue,
    /** While it is on, the widget shows a visible challenge. */
    setChallenge: (on: boolean) => void (challenge = on),
    /** Refuses a call without a fresh token; each is good for one call. */
    check({ headers }: Call) {
      const token = headers["x-hcaptcha-token"] ?? "";
      const until = tokens.get(token) ?? 0;
      tokens.delete(token);
      if (world.clock.now() >= until) throw new Refusal(403, "Captcha verification failed");
    },
    routes: {
      "GET /captcha/api.js": () =>
        new Reply(200, readFileSync(widget, "utf8"), { "content-type": "text/javascript" }),
      "POST /captcha/check": (call: Call) => answer(call, !challenge),
      "POST /captcha/answer": (call: Call) => answer(call, true),
      "POST /control/captcha": ({ body }: Call) => {
        challenge = Boolean(body?.challenge);
        return { challenge };
      },
    },
  };
};

export default service;

import { randomInt, randomUUID } from "node:crypto";
import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import captcha from "./captcha";
import keys from "./keys";
import mail from "./mail";
import session from "./session";

interface CodeRequest {
  email: string;
  code: string;
  until: number;
  triesLeft: number;
}

const codeLifetime = 10 * 60_000;

/** Signing in with a mailed code. Whoever is new becomes a person with an empty wallet. */
const service = (world: World) => {
  const requests = new Map<string, CodeRequest>();

  const personWith = (email: string) => world.people.find((person) => person.email === email);

  function welcome(email: string): Person {
    const wanted = email.split("@")[0]!.replace(/[^\w.]/g, "") || "friend";
    let username = wanted;
    for (let n = 2; world.people.some((person) => person.username === username); n++) {
      username = `${wanted}${n}`;
    }
    const person: Person = {
      id: randomUUID(),
      email,
      username,
      firstName: "",
      lastName: "",
      avatarUrl: null,
      roles: ["USER"],
    };
    world.people.push(person);
    return person;
  }

  function check({ otpId, email, verificationCode }: Record<string, unknown>) {
    const request = requests.get(String(otpId));
    if (!request || request.email !== addressOf(email)) {
      throw new Refusal(401, "This code is no longer valid. Ask for a new one.");
    }
    if (world.clock.now() >= request.until) {
      throw new Refusal(401, "This code has expired. Ask for a new one.");
    }
    if (request.triesLeft-- <= 0) {
      throw new Refusal(429, "Too many wrong codes. Ask for a new one.");
    }
    if (verificationCode !== request.code) {
      throw new Refusal(401, "That code is not right. Check the newest email from us.");
    }
    return request;
  }

  return {
    routes: {
      "POST /backend/v2/auth/login/initiate": (call: Call) => {
        const email = addressOf(call.body?.email);
        world.use(captcha).check(call);
        // A new code takes the place of the one before.
        for (const [id, request] of requests) if (request.email === email) requests.delete(id);
        const otpId = randomUUID();
        const code = String(randomInt(1_000_000)).padStart(6, "0");
        requests.set(otpId, { email, code, until: world.clock.now() + codeLifetime, triesLeft: 5 });
        world.use(mail).send({ to: email, subject: "Your code for Zorvi is", code });
        return ok({ email: { otpId } });
      },

      "POST /backend/v2/auth/login/authenticate": ({ body }: Call) => {
        const { email } = check(body ?? {});
        const known = personWith(email);
        const person = known ?? welcome(email);
        const sessionToken = world.use(keys).openSession(person, body.sessionPublicKey);
        requests.delete(body.otpId);
        return ok({
          ...world.use(session).signIn(person),
          user: { username: person.username },
          isNewUser: !known,
          credentials: { sessionToken, organizationId: world.use(keys).organizationOf(person) },
        });
      },
    },
  };
};

export default service;

function addressOf(email: unknown): string {
  const address = typeof email === "string" ? email.trim().toLowerCase() : "";
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)) {
    throw new Refusal(400, "email must be an email");
  }
  return address;
}

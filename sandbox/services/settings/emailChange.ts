import { randomInt, randomUUID } from "node:crypto";
import { minute } from "../../clock";
import type { Person } from "../../people";
import { Refusal, type Call, type World } from "../../world";
import mail from "../mail";
import { signedIn } from "../session";
import { addressOf } from "../signIn";

interface Challenge {
  challengeId: string;
  sessionId: string;
  email: string;
  code: string;
  until: number;
  triesLeft: number;
}

/** Characters that can't be mistaken for each other. */
const alphabet = "ABCDEFGHJKMNPQRSTUVWXYZ23456789";
const newCode = () =>
  Array.from({ length: 6 }, () => alphabet[randomInt(alphabet.length)]).join("");

/** Changes a person's sign-in address once they have proved that they read its mail. */
const service = (world: World) => {
  /** Only a person's newest challenge counts. */
  const challenges = new Map<Person, Challenge>();

  function requireUnused(email: string) {
    if (world.people.some((person) => person.email === email)) {
      throw new Refusal(409, "This email address is already in use");
    }
  }

  return {
    routes: {
      "POST /backend/v1/auth/email/update": (call: Call) => {
        const person = signedIn(world, call);
        const email = addressOf(call.body?.newEmail);
        requireUnused(email);
        const ids = { challengeId: randomUUID(), sessionId: randomUUID() };
        const code = newCode();
        const until = world.clock.now() + 10 * minute;
        challenges.set(person, { ...ids, email, code, until, triesLeft: 5 });
        world
          .use(mail)
          .send({ to: email, subject: "Confirm your new address with the code", code });
        return ids;
      },

      "POST /backend/v1/auth/email/update/verify": (call: Call) => {
        const person = signedIn(world, call);
        const { email, verificationCode, sessionId, challengeId } = call.body ?? {};
        const open = challenges.get(person);
        if (
          !open ||
          open.challengeId !== challengeId ||
          open.sessionId !== sessionId ||
          open.email !== addressOf(email)
        ) {
          throw new Refusal(400, "Unknown challenge");
        }
        if (world.clock.now() >= open.until) throw new Refusal(400, "The code has expired");
        if (open.triesLeft-- <= 0) throw new Refusal(429, "Too many wrong codes");
        if (verificationCode !== open.code) throw new Refusal(400, "Invalid verification code");
        requireUnused(open.email);
        challenges.delete(person);
        person.email = open.email;
        return { success: true };
      },
    },
  };
};

export default service;

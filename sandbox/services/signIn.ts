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

/** Shown to users as they are, so in the language that the app asks for. */
const refusals = {
  unknown: {
    en: "This code is no longer valid. Ask for a new one.",
    zh: "验证码已失效，请重新获取。",
    "zh-Hant": "驗證碼已失效，請重新取得。",
  },
  late: {
    en: "This code has expired. Ask for a new one.",
    zh: "验证码已过期，请重新获取。",
    "zh-Hant": "驗證碼已過期，請重新取得。",
  },
  tooMany: {
    en: "Too many wrong codes. Ask for a new one.",
    zh: "错误次数过多，请重新获取验证码。",
    "zh-Hant": "錯誤次數過多，請重新取得驗證碼。",
  },
  wrong: {
    en: "That code is not right. Check the newest email from us.",
    zh: "验证码不正确，请查看我们最新的邮件。",
    "zh-Hant": "驗證碼不正確，請查看我們最新的郵件。",
  },
};

function refuse(status: number, reason: keyof typeof refusals, { headers }: Call): never {
  const texts: Record<string, string> = refusals[reason];
  throw new Refusal(status, texts[headers["accept-language"] ?? ""] ?? texts["en"]!);
}

/** Sign-in with a mailed code. An unknown address signs up a new user with an empty wallet. */
const service = (world: World) => {
  const requests = new Map<string, CodeRequest>();

  const personWith = (email: string) => world.people.find((person) => person.email === email);

  function signUp(email: string): Person {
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
    world.events.emit("signedUp", { person });
    return person;
  }

  function check(call: Call) {
    const { otpId, email, verificationCode } = call.body ?? {};
    const request = requests.get(otpId);
    if (!request || request.email !== addressOf(email)) return refuse(401, "unknown", call);
    if (world.clock.now() >= request.until) return refuse(401, "late", call);
    if (request.triesLeft-- <= 0) return refuse(429, "tooMany", call);
    if (verificationCode !== request.code) return refuse(401, "wrong", call);
    return request;
  }

  return {
    signUp,
    routes: {
      "POST /backend/v2/auth/login/initiate": (call: Call) => {
        const email = addressOf(call.body?.email);
        world.use(captcha).check(call);
        // A new code invalidates the previous one.
        for (const [id, request] of requests) if (request.email === email) requests.delete(id);
        const otpId = randomUUID();
        const code = String(randomInt(1_000_000)).padStart(6, "0");
        requests.set(otpId, { email, code, until: world.clock.now() + codeLifetime, triesLeft: 5 });
        world.use(mail).send({ to: email, subject: "Your code for Zorvi is", code });
        return ok({ email: { otpId } });
      },

      "POST /backend/v2/auth/login/authenticate": (call: Call) => {
        const { email } = check(call);
        const { otpId, sessionPublicKey } = call.body;
        const known = personWith(email);
        const person = known ?? signUp(email);
        const sessionToken = world.use(keys).openSession(person, sessionPublicKey);
        requests.delete(otpId);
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

/** An e-mail address in lower case. Anything else is refused with 400. */
export function addressOf(email: unknown): string {
  const address = typeof email === "string" ? email.trim().toLowerCase() : "";
  if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)) {
    throw new Refusal(400, "email must be an email");
  }
  return address;
}

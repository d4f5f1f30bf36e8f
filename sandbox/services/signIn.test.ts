import { startSandbox, type Sandbox } from "../server";
import captcha from "./captcha";
import mail from "./mail";

const email = "new.friend@example.com";
const publicKey = `02${"1f".repeat(32)}`;

let sandbox: Sandbox;
beforeAll(async () => void (sandbox = await startSandbox()));
afterAll(() => sandbox.close());

async function post(path: string, body: object, headers = {}) {
  const reply = await fetch(`${sandbox.url}/backend/v2/auth/login/${path}`, {
    method: "POST",
    headers: { "content-type": "application/json", ...headers },
    body: JSON.stringify(body),
  });
  const { data, message } = await reply.json();
  return { status: reply.status, data, message };
}

const humanToken = () => ({ "x-hcaptcha-token": sandbox.world.use(captcha).issue() });

async function requestCode(address = email) {
  const { data } = await post("initiate", { email: address }, humanToken());
  const otpId: string = data.email.otpId;
  return { otpId, verificationCode: sandbox.world.use(mail).codeFor(address) };
}

const authenticate = (body: object) =>
  post("authenticate", { email, sessionPublicKey: publicKey, ...body });

test("no code is mailed without a captcha token, and each token serves once", async () => {
  const headers = humanToken();
  expect((await post("initiate", { email }, headers)).status).toBe(200);
  for (const token of [headers, {}, { "x-hcaptcha-token": "captcha_disabled" }]) {
    expect((await post("initiate", { email }, token)).status).toBe(403);
  }
  expect(sandbox.world.use(mail).inboxOf(email)).toHaveLength(1);
});

test("a mailed code signs in once, and a new user is remembered", async () => {
  const request = await requestCode();
  const first = await authenticate(request);
  expect(first.data).toMatchObject({ isNewUser: true, user: { username: "new.friend" } });
  expect((await authenticate(request)).status).toBe(401);
  const { data } = await authenticate(await requestCode());
  expect(data).toMatchObject({ isNewUser: false, userId: first.data.userId });
});

test("wrong, expired, foreign and unknown codes are refused, and attempts are limited", async () => {
  const old = await requestCode();
  const { otpId, verificationCode } = await requestCode();
  const wrong = { otpId, verificationCode: verificationCode === "000000" ? "1" : "000000" };
  expect(await authenticate(old)).toMatchObject({ status: 401 });
  expect(await authenticate({ ...wrong, otpId: "unknown" })).toMatchObject({ status: 401 });
  expect(await authenticate({ otpId, verificationCode, email: "ann@example.com" })).toMatchObject({
    status: 401,
  });
  for (let tries = 0; tries < 5; tries++) expect((await authenticate(wrong)).status).toBe(401);
  expect((await authenticate({ otpId, verificationCode })).status).toBe(429);

  const late = await requestCode();
  sandbox.world.clock.advance(10 * 60_000);
  expect((await authenticate(late)).status).toBe(401);
});

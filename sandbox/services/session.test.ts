import { startSandbox, type Sandbox } from "../server";
import session, { signedIn } from "./session";

let sandbox: Sandbox;
beforeEach(async () => void (sandbox = await startSandbox()));
afterEach(() => sandbox.close());

const signIn = () => sandbox.world.use(session).signIn(sandbox.world.people[0]!);

const post = async (path: string, body?: object, token?: string) => {
  const reply = await fetch(`${sandbox.url}/backend/v1/auth/login/${path}`, {
    method: "POST",
    body: JSON.stringify(body),
    headers: { "content-type": "application/json", authorization: `Bearer ${token}` },
  });
  return { status: reply.status, body: await reply.json() };
};

const whoCarries = (accessToken: string) =>
  signedIn(sandbox.world, { headers: { authorization: `Bearer ${accessToken}` } } as any);

test("an access token expires by the world's clock", () => {
  const { accessToken } = signIn();
  sandbox.world.clock.advance(3_590_000);
  expect(whoCarries(accessToken).username).toBe("ann");
  sandbox.world.clock.advance(11_000);
  expect(() => whoCarries(accessToken)).toThrow("Sign in to continue");
});

test("a refresh token works once, with a grace period for a lost reply", async () => {
  const { refreshToken } = signIn();
  const renewed = await post("refresh", { refreshToken });
  expect(whoCarries(renewed.body.data.accessToken).username).toBe("ann");
  expect((await post("refresh", { refreshToken })).status).toBe(200);
  sandbox.world.clock.advance(31_000);
  expect((await post("refresh", { refreshToken })).status).toBe(401);
  expect((await post("refresh", renewed.body.data)).status).toBe(200);
});

test("signing out ends this device's session and no other", async () => {
  const [phone, browser] = [signIn(), signIn()];
  expect((await post("logout", undefined, phone.accessToken)).status).toBe(200);
  expect((await post("refresh", phone)).status).toBe(401);
  expect((await post("refresh", browser)).status).toBe(200);
});

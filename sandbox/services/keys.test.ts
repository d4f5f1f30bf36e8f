import { ApiKeyStamper } from "@turnkey/api-key-stamper";
import { generateP256KeyPair } from "@turnkey/crypto";
import { startSandbox, type Sandbox } from "../server";
import keys from "./keys";

let sandbox: Sandbox;
beforeAll(async () => void (sandbox = await startSandbox()));
afterAll(() => sandbox.close());

const stampBy = async (pair: { publicKey: string; privateKey: string }, body: string) => {
  const { publicKey: apiPublicKey, privateKey: apiPrivateKey } = pair;
  return (await new ApiKeyStamper({ apiPublicKey, apiPrivateKey }).stamp(body)).stampHeaderValue;
};

test("a request needs a stamp by a session of the organisation it names", async () => {
  const { openSession, organizationOf } = sandbox.world.use(keys);
  const [ann, bo] = sandbox.world.people;
  const [known, unknown] = [generateP256KeyPair(), generateP256KeyPair()];
  openSession(ann!, known.publicKey);
  const own = JSON.stringify({ organizationId: organizationOf(ann!) });
  const other = JSON.stringify({ organizationId: organizationOf(bo!) });

  const ask = async (body: string, stamp: string) => {
    const reply = await fetch(`${sandbox.url}/keys/public/v1/query/whoami`, {
      method: "POST",
      headers: { "content-type": "application/json", "x-stamp": stamp },
      body,
    });
    const { username, message } = await reply.json();
    return `${reply.status} ${username ?? message}`;
  };
  const stranger = "401 could not find public key in organization";
  expect(await ask(own, await stampBy(known, own))).toBe("200 ann");
  expect(await ask(own, await stampBy(unknown, own))).toBe(stranger);
  expect(await ask(other, await stampBy(known, other))).toBe(stranger);
  expect(await ask(own, await stampBy(known, `${own} `))).toBe(
    "401 could not verify api key signature",
  );
  expect(await ask(own, "")).toBe("401 no valid authentication signature found for request");
});

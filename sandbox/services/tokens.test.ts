import { networks } from "../chains/networks";
import { startSandbox } from "../server";
import session from "./session";

test("tokens and prices are served to signed-in users", async () => {
  const sandbox = await startSandbox();
  const { accessToken } = sandbox.world.use(session).signIn(sandbox.world.people[0]!);
  const get = async (path: string, headers = { authorization: `Bearer ${accessToken}` }) => {
    const reply = await fetch(`${sandbox.url}/backend/${path}`, { headers });
    return { status: reply.status, ...(await reply.json()) };
  };

  const { data } = await get("tokens/supported?chain=BASE_MAINNET");
  const usdc = networks.main.base.tokens[0]!.address;
  expect(data).toEqual([
    {
      chain: "BASE_MAINNET",
      tokens: expect.arrayContaining([expect.objectContaining({ symbol: "USDC", address: usdc })]),
    },
  ]);
  expect((await get("tokens/supported")).data).toHaveLength(4);
  expect((await get("price/spot?asset=cbBTC")).data).toEqual({ value: "60000" });
  expect((await get("price/spot?asset=NONE")).status).toBe(404);
  expect((await get("price/spot?asset=ETH", { authorization: "" })).status).toBe(401);
  await sandbox.close();
});

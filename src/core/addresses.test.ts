import { walletOf } from "../../sandbox/keys";
import addresses from "../../sandbox/services/addresses";
import sessions from "../../sandbox/services/session";
import { addressLookupService, loadAddress } from "./addresses";
import { tokenManager } from "./session/tokenManager";
import { useSandbox } from "./testing/sandbox";

const sandbox = useSandbox();
const vault = "0x00000000000000000000000000000000000000aB";
const path = "/backend/wallets/address/lookup";

beforeAll(async () => {
  const { people, use } = sandbox.world;
  const [ann, bo] = people;
  await tokenManager.setCredentials(use(sessions).signIn(ann!));
  const draw = { type: "LUCKYDRAW_VAULT", groupId: "g1", shareCode: "s1" } as const;
  use(addresses).register(vault, { ...draw, creatorId: ann!.id });
  use(addresses).register("0x1", { ...draw, creatorId: bo!.id });
});
beforeEach(() => void (sandbox.requests.length = 0));

const lookups = (count: number) =>
  Array.from({ length: count }, (_, i) => ({ chain: "BASE_SEPOLIA", address: `0xf${i}` }));

test("distinguishes users from draws, and the user's own draw from another's", async () => {
  const { id, username } = sandbox.world.people[1]!;
  const { ethereum, solana } = walletOf(id);
  const found = await Promise.all([
    loadAddress({ chain: "BASE_SEPOLIA", address: ethereum.address }),
    loadAddress({ chain: "SOLANA_DEVNET", address: solana.address }),
    loadAddress({ chain: "BASE_SEPOLIA", address: solana.address }),
    loadAddress({ chain: "BASE_SEPOLIA", address: vault }),
    loadAddress({ address: "0x1" }),
  ]);
  const user = { username, avatarUrl: "" };
  expect(found).toMatchObject([
    { type: "USER", user, normalizedAddress: ethereum.address.toLowerCase() },
    { type: "USER", user },
    null,
    { luckydraw: { groupId: "g1", shareCode: "s1", isCreator: true } },
    { luckydraw: { isCreator: false } },
  ]);
  expect(sandbox.requests).toHaveLength(1);
});

test("120 addresses take three requests, and one can fail without the others", async () => {
  sandbox.fault({ path, status: 500, body: { code: 500, message: "Down" } });
  const results = await Promise.allSettled(lookups(120).map(loadAddress));
  expect(sandbox.requests.map(({ body }) => (body as any).lookups.length).sort()).toEqual([
    20, 50, 50,
  ]);
  const failed = results.filter(({ status }) => status === "rejected");
  expect([20, 50]).toContain(failed.length);
  expect(failed[0]).toMatchObject({ reason: { message: "Down" } });
});

test("an empty list sends no request, and a reply without results is an empty list", async () => {
  expect(await addressLookupService.lookupAddresses([])).toEqual([]);
  expect(sandbox.requests).toEqual([]);
  sandbox.fault({ path, status: 200, body: { success: true, data: {} } });
  expect(await addressLookupService.lookupAddress("BASE_SEPOLIA", vault)).toBeNull();
});

import { startSandbox, type Sandbox } from "../server";
import flows from "./flows";
import session from "./session";

let sandbox: Sandbox;
beforeAll(async () => void (sandbox = await startSandbox()));
afterAll(() => sandbox.close());

/** Sends a request as one of the seeded people. */
function as(person: number) {
  const { accessToken } = sandbox.world.use(session).signIn(sandbox.world.people[person]!);
  const headers = { authorization: `Bearer ${accessToken}`, "content-type": "application/json" };
  return async (path: string, body?: object) => {
    const reply = await fetch(`${sandbox.url}/backend/v1/flows/plans${path}`, {
      headers,
      ...(body && { method: "POST", body: JSON.stringify(body) }),
    });
    return { status: reply.status, ...(await reply.json()) };
  };
}

const request = {
  idempotencyKey: "5a4d0b0c-0001-4000-8000-00000000000a",
  type: "SIMPLE_CCTP",
  sourceChain: "BASE_SEPOLIA",
  destChain: "SOLANA_DEVNET",
  amount: "20002601",
  metadata: { amount: "20002601", context: { type: "growth" } },
};

test("an idempotency key creates one plan, which only its owner sees and which expires", async () => {
  const [ann, bo] = [as(0), as(1)];
  const { data: plan } = await ann("", request);
  expect(plan).toMatchObject({ status: "PENDING", metadata: request.metadata });
  expect((await ann("", request)).data.planId).toBe(plan.planId);
  expect((await bo("", request)).data.planId).not.toBe(plan.planId);
  expect((await bo(`/${plan.planId}`)).status).toBe(404);

  const next = { ...request, idempotencyKey: request.idempotencyKey.replace("a", "b") };
  const { data: newer } = await ann("", next);
  const first = await ann("?limit=1&sortBy=createdAt&sortOrder=asc");
  expect(first.data.items).toEqual([plan]);
  const rest = await ann(`?limit=1&sortOrder=asc&cursor=${first.data.nextCursor}`);
  expect(rest.data).toEqual({ items: [newer] });

  sandbox.world.use(flows).settings.lifetime = -1;
  expect((await ann("?status=PENDING")).data.items).toEqual([]);
  expect((await ann("?status=EXPIRED")).data.items).toHaveLength(2);
});

test.each([
  { type: "OTHER" },
  { destChain: "BASE_SEPOLIA" },
  { sourceChain: "BASE_MAINNET" },
  { amount: "20.5" },
  { idempotencyKey: "x" },
])("a plan with %j is refused", async (change) => {
  const body = { ...request, idempotencyKey: request.idempotencyKey.replace("a", "c"), ...change };
  expect((await as(0)("", body)).status).toBe(400);
});

import { startSandbox, type Sandbox } from "./server";
import session from "./services/session";

let sandbox: Sandbox;
let headers: Record<string, string>;
beforeEach(async () => {
  sandbox = await startSandbox();
  const { accessToken } = sandbox.world.use(session).signIn(sandbox.world.people[0]!);
  headers = { authorization: `Bearer ${accessToken}`, "content-type": "application/json" };
});
afterEach(() => sandbox.close());

async function ask(path = "", init?: RequestInit) {
  const url = `${sandbox.url}/backend/v1/flows/plans${path}`;
  const reply = await fetch(url, { headers, ...init });
  return { status: reply.status, data: (await reply.json()).data };
}

async function createPlan(): Promise<string> {
  const plan = {
    idempotencyKey: crypto.randomUUID(),
    type: "SIMPLE_CCTP",
    sourceChain: "BASE_SEPOLIA",
    destChain: "SOLANA_DEVNET",
    amount: "1000000",
  };
  const created = await ask("", { method: "POST", body: JSON.stringify(plan) });
  return created.data.planId;
}

const countPlans = async () => (await ask()).data.items.length;
const statusOf = async (id: string) => (await ask(`/${id}`)).status;

test("reads are some seconds behind writes, and know nothing of a new record", async () => {
  expect(await countPlans()).toBe(0);
  sandbox.lag({ seconds: 10 });
  const first = await createPlan();
  sandbox.world.clock.advance(6000);
  const second = await createPlan();
  expect([await countPlans(), await statusOf(first), await statusOf(second)]).toEqual([
    0, 404, 404,
  ]);
  sandbox.world.clock.advance(6000);
  expect([await countPlans(), await statusOf(first), await statusOf(second)]).toEqual([
    1, 200, 404,
  ]);
  sandbox.world.clock.advance(6000);
  expect([await countPlans(), await statusOf(second)]).toEqual([2, 200]);
});

test("every second reply is an old one", async () => {
  await countPlans();
  sandbox.lag({ seconds: 10, every: 2 });
  const id = await createPlan();
  expect([await countPlans(), await countPlans(), await countPlans()]).toEqual([0, 1, 0]);
  expect([await statusOf(id), await statusOf(id), await statusOf(id)]).toEqual([404, 200, 404]);
});

test("a replica stands still until the lag ends", async () => {
  const id = await createPlan();
  await countPlans();
  sandbox.lag({ standsStill: true });
  const next = await createPlan();
  sandbox.world.clock.advance(600_000);
  expect([await countPlans(), await statusOf(id), await statusOf(next)]).toEqual([1, 200, 404]);
  sandbox.lag();
  expect([await countPlans(), await statusOf(next)]).toEqual([2, 200]);
});

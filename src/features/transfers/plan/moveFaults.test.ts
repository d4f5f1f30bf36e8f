import { networks } from "../../../../sandbox/chains/networks";
import base from "../../../../sandbox/services/base";
import solana from "../../../../sandbox/services/solana";
import { sleep } from "@/core/async";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import {
  afterRestart,
  faults,
  requestsToBreak,
  useFaultyNetwork,
  type Fault,
} from "@/wallet/testing/faultSweep";
import type * as PlanToolsModule from "../testing/planTools";
import type * as CreatePlanOnceModule from "./createPlanOnce";
import type * as ServiceModule from "./service";
import type * as StepExecutorModule from "./stepExecutor";
import { getCurrentExecutableStep, isStepAllowed, routeOf } from "./execution";
import { isBurned, type PendingTransferInfo, type TransferPlan } from "./model";
import { transferPlanService } from "./service";

type Chain = "base" | "solana";

const sandbox = useSandbox();
const chainOf = (chain: Chain) =>
  chain === "base" ? sandbox.world.use(base) : sandbox.world.use(solana);
let owner: { base: `0x${string}`; solana: string };
beforeAll(async () => {
  await Promise.all([chainOf("base").open(), chainOf("solana").open()]);
  const addresses = await signIn(sandbox, "ann");
  owner = { base: addresses.evm, solana: addresses.solana };
});
const network = useFaultyNetwork();
beforeAll(() => void jest.spyOn(console, "warn").mockImplementation());

const amount = 100_000n;
const otherThan = { base: "solana", solana: "base" } as const;
const balanceOn = (chain: Chain) => chainOf(chain).balanceOf(owner[chain], "USDC");

const moveFrom = (from: Chain): PendingTransferInfo => ({
  sourceChain: networks.test[from].backendName as TransferPlan["sourceChain"],
  destChain: networks.test[otherThan[from]].backendName as TransferPlan["destChain"],
  amount: String(amount),
  amountDisplay: "0.1",
  fee: "0.000013",
  recipient: owner[otherThan[from]],
  transferType: "fast",
});

async function startApp(phone?: { onAnotherPhone: boolean }) {
  const modules = afterRestart(
    () => ({
      ...jest.requireActual<typeof PlanToolsModule>("../testing/planTools"),
      ...jest.requireActual<typeof CreatePlanOnceModule>("./createPlanOnce"),
      ...jest.requireActual<typeof ServiceModule>("./service"),
      ...jest.requireActual<typeof StepExecutorModule>("./stepExecutor"),
    }),
    phone,
  );
  return { ...modules, tools: (await network.run(modules.createPlanTools(owner)))! };
}

/** Plays the sheet, and a user who confirms or retries until the move has completed. */
async function completeMove(
  app: Awaited<ReturnType<typeof startApp>>,
  from: Chain,
  session: { planId?: string | undefined; onFailureShown: (plan: TransferPlan) => Promise<void> },
) {
  const { createPlan, getPlan } = app.transferPlanService;
  while (!session.planId) {
    const created = await app.createPlanOnce(moveFrom(from), createPlan).catch(() => sleep(5000));
    session.planId = created?.planId;
  }
  const { planId } = session;
  const executor = app.createStepExecutor(() => {});
  const stop = executor.start();
  for (let plan: TransferPlan | null = null; plan?.status !== "COMPLETED"; await sleep(3000)) {
    plan = await getPlan(planId).catch((): TransferPlan | null => plan);
    if (!plan) continue;
    const step = getCurrentExecutableStep(plan);
    const isOurs = step && step.stepType !== "CCTP_ATTESTATION" && step.status !== "SUBMITTED";
    executor.update({
      canExecute: Boolean(isOurs && isStepAllowed(plan, step)),
      context: { ...app.tools, planId, plan, route: routeOf(plan) },
    });
    const { executionError, isExecuting } = executor.getState();
    if (!isExecuting && (executionError || step?.status === "FAILED")) {
      await session.onFailureShown(plan);
      void executor.retryCurrentStep();
    }
  }
  stop();
}

async function moveDespite(
  from: Chain,
  planned?: { request: string; fault: Fault },
  nextPhone?: { onAnotherPhone: boolean },
) {
  const to = otherThan[from];
  const newestPlans = async () => {
    const page = await network.run(transferPlanService.getPlans({ limit: 10 }));
    return page!.items.map(({ planId }) => planId);
  };
  network.plan();
  // Many simulated outages add up to more than an access token lasts.
  await network.run(signIn(sandbox, "ann"));
  const plans = await newestPlans();
  const [source, destination] = (await network.run(Promise.all([balanceOn(from), balanceOn(to)])))!;
  const falseReports: string[] = [];
  const session = {
    async onFailureShown(plan: TransferPlan) {
      if ((await balanceOn(to)) > destination) falseReports.push("failed, but it has arrived");
      const hasLeft = (await balanceOn(from)) < source;
      if (hasLeft && !isBurned(plan)) falseReports.push("still on its chain, but it is burned");
    },
  };

  const app = await startApp();
  network.plan(planned);
  await network.run(completeMove(app, from, session));
  const requests = [...network.requests()];
  if (network.wasAppClosed()) {
    await network.run(completeMove(await startApp(nextPhone), from, session));
    await network.wait(30_000);
  }
  network.plan();
  const result = {
    falseReports,
    newPlans: (await newestPlans()).filter((id) => !plans.includes(id)).length,
    burned: source - (await network.run(balanceOn(from)))!,
    hasArrived: (await network.run(balanceOn(to)))! > destination,
  };
  return { requests, result };
}

test("two phones burn once, though the first wakes while the second one's burn is on its way", async () => {
  network.plan();
  await network.run(signIn(sandbox, "ann"));
  const source = (await network.run(balanceOn("base")))!;
  const session = { planId: undefined, onFailureShown: jest.fn() };
  const moveUntil = async (request: string, phone?: { onAnotherPhone: boolean }) => {
    const app = await startApp(phone);
    network.plan({ request, fault: "app closed" });
    await network.run(completeMove(app, "base", session));
    await network.wait(30_000);
  };
  const { client } = await sandbox.world.use(base).open();
  sandbox.fault({ path: "/*", rpcMethod: "eth_sendUserOperation", status: 502 });
  await moveUntil("eth_sendUserOperation #1");
  await network.run(client.setAutomine(false));
  await moveUntil("eth_getUserOperationReceipt #1", { onAnotherPhone: true });

  jest.setSystemTime(Date.now() + 600_000);
  network.plan();
  const moving = completeMove(await startApp(), "base", session);
  await network.wait(20_000);
  expect(network.requests()).not.toContain("eth_sendUserOperation #1");
  await network.run(client.setAutomine(true));
  await network.run(client.mine({ blocks: 1 }));
  await network.run(moving);
  expect(source - (await network.run(balanceOn("base")))!).toBe(amount);
  expect(session.onFailureShown).not.toHaveBeenCalled();
});

test("two phones burn once, though the second has looked at the move before", async () => {
  const source = (await network.run(balanceOn("base")))!;
  const session = { planId: undefined, onFailureShown: jest.fn() };
  const moveUntil = async (request: string, app: Awaited<ReturnType<typeof startApp>>) => {
    network.plan({ request, fault: "app closed" });
    await network.run(completeMove(app, "base", session));
    expect(network.wasAppClosed()).toBe(true);
  };
  await moveUntil("GET plan #2", await startApp());
  // Its app stays in memory.
  const second = await startApp({ onAnotherPhone: true });
  await moveUntil("GET plan #5", second);
  await network.wait(600_000);
  await moveUntil("eth_sendUserOperation #1", await startApp());
  await network.run(completeMove(second, "base", session));
  await network.wait(30_000);
  expect(source - (await network.run(balanceOn("base")))!).toBe(amount);
});

test("a move whose confirmation got no answer is made, though the app never stays open for two minutes", async () => {
  const source = (await network.run(balanceOn("base")))!;
  const session = { planId: "", onFailureShown: jest.fn() };
  network.plan({ request: "POST plans #1", fault: "app closed" });
  await network.run(completeMove(await startApp(), "base", session));
  await network.wait(30_000);
  session.planId = (await network.run(transferPlanService.getHeadPlan()))!.planId;
  for (let start = 0; start < 3; start++) {
    network.plan({ request: "GET plan #20", fault: "app closed" });
    await network.run(completeMove(await startApp(), "base", session));
    await network.wait(60_000);
  }
  expect(source - (await network.run(balanceOn("base")))!).toBe(amount);
});

const critical = ["POST plans #1", "eth_sendUserOperation #1", "POST sign #1"];

describe.each(["base", "solana"] as const)("a move from %s", (from) => {
  let undisturbed: string[];
  beforeAll(async () => {
    ({ requests: undisturbed } = await moveDespite(from));
    expect(undisturbed).toEqual(expect.arrayContaining(critical));
  });

  test.each(faults)(
    "is burned once, claimed, and reported truthfully: %s",
    async (fault) => {
      for (const request of requestsToBreak(critical, undisturbed)) {
        const { result } = await moveDespite(from, { request, fault });
        expect({ request, ...result }).toEqual({
          request,
          falseReports: [],
          newPlans: 1,
          burned: amount,
          hasArrived: true,
        });
      }
    },
    600_000,
  );

  test("is burned once each time, and arrives, though every second reply is 10 seconds old", async () => {
    const to = otherThan[from];
    const read = async () => (await network.run(Promise.all([balanceOn(from), balanceOn(to)])))!;
    const [source, destination] = await read();
    const app = await startApp();
    const onFailureShown = jest.fn();
    sandbox.lag({ seconds: 10, every: 2 });
    await network.run(completeMove(app, from, { onFailureShown }));
    await network.run(completeMove(app, from, { onFailureShown }));
    sandbox.lag();
    const [sourceNow, destinationNow] = await read();
    expect(onFailureShown).not.toHaveBeenCalled();
    expect(source - sourceNow).toBe(2n * amount);
    expect(destinationNow - destination).toBeGreaterThan((2n * amount * 999n) / 1000n);
  });

  test("is burned once, though another phone finds it while the burn is on its way", async () => {
    const request = { base: "eth_sendUserOperation #1", solana: "POST sign #1" }[from];
    const { result } = await moveDespite(
      from,
      { request, fault: "app closed" },
      { onAnotherPhone: true },
    );
    expect(result).toMatchObject({ newPlans: 1, burned: amount, hasArrived: true });
  });
});

import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { transferPlanService } from "./service";

const sandbox = useSandbox();
beforeAll(() => signIn(sandbox, "ann"));

test.each([{}, { items: null, nextCursor: null }])(
  "%j means that there are no plans",
  async (data) => {
    const reply = { status: 200, body: { success: true, data }, times: 2 };
    sandbox.fault({ path: "/backend/v1/flows/plans", ...reply });
    expect(await transferPlanService.getHeadPlan()).toBeNull();
    expect((await transferPlanService.getPlans()).items).toEqual([]);
  },
);

const listed = {
  planId: "a",
  status: "COMPLETED",
  sourceChain: "SOLANA_DEVNET",
  destChain: "BASE_SEPOLIA",
  amount: "1",
  steps: [],
};
const list = (plan: object) =>
  sandbox.fault({
    path: "/backend/v1/flows/plans",
    status: 200,
    body: { success: true, data: { items: [plan] } },
  });

test.each([undefined, null, { recipient: null, amount: null }])(
  "a plan that is listed with the metadata %j doesn't keep its user from moving money",
  async (metadata) => {
    list({ ...listed, metadata });
    const head = await transferPlanService.getHeadPlan();
    expect(head).toMatchObject({ planId: "a", metadata: metadata ?? {} });
  },
);

test("a plan without its chain is refused, because no screen could show it", async () => {
  list({ ...listed, metadata: {}, sourceChain: null });
  await expect(transferPlanService.getHeadPlan()).rejects.toThrow("Malformed plan");
});

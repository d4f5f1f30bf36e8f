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

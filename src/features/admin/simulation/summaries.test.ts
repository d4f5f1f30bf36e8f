import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import referrals from "../../../../sandbox/services/ambassador/referrals";
import { simulateCardActivate, simulateFirstSpend } from "../creators/service";
import { summarizeSimulationResult, summarizeVerifyResult } from "./summaries";

const sandbox = useSandbox();

test("each simulated event rewards the user's creator once", async () => {
  await signIn(sandbox, "mei");
  const withoutCard = sandbox.world
    .use(referrals)
    .all()
    .find(({ source, cardActivatedAt }) => source === "AMBASSADOR" && !cardActivatedAt)!;
  const body = { email: withoutCard.person.email };
  expect(summarizeSimulationResult(await simulateCardActivate(body))).toBe(
    "✅ Success\n\nReward: Yes (+150c)\nDaverizuz: Yes (+1 entries)\n\nSee details below.",
  );
  expect(summarizeSimulationResult(await simulateFirstSpend(body))).toMatch(/^✅ Success/);
  expect(summarizeSimulationResult(await simulateFirstSpend(body))).toBe(
    "⚠️ Partial\n\nReward: No — Already rewarded\nDaverizuz: No — Already awarded\n\nSee details below.",
  );
});

test("errors are listed under a partial failure", () => {
  const summary = summarizeSimulationResult({
    userId: "u",
    ambassadorReward: { rewarded: true, alreadyRewarded: false, error: "A" },
    daverizuzEntry: { verified: false, awardedEntries: 0, totalEntries: 0, error: "B" },
  });
  expect(summary).toBe(
    "⚠️ Partial failure\n\nReward: Yes (+0c)\nDaverizuz: No\n\nReward error: A\nEntry error: B\n\nSee details below.",
  );
});

test("a refused verification gives its reason", () => {
  const result = { userId: "u", verified: false, awardedEntries: 0, totalEntries: 3, reason: "R" };
  expect(summarizeVerifyResult(result)).toBe(
    "❌ Not verified\n\nEntries: +0 (total 3)\nReason: R\n\nSee details below.",
  );
});

import { resolveCctpRoute } from "../cctp/routes";
import { getCurrentExecutableStep, isStepAllowed, mapToCctpDirection, routeOf } from "./execution";
import {
  derivePlanStatus,
  getCurrentStep,
  type TransferPlan,
  type TransferPlanStatus,
  type TransferPlanStepStatus,
  type TransferPlanStepType,
} from "./model";
import { canExecuteTransferPlanStep, type StepReadiness } from "./readiness";

type Statuses = Partial<Record<"burn" | "attestation" | "claim", TransferPlanStepStatus>>;

function planWith(steps: Statuses, status: TransferPlanStatus = "IN_PROGRESS"): TransferPlan {
  return {
    planId: "p1",
    type: "SIMPLE_CCTP",
    status,
    sourceChain: "BASE_SEPOLIA",
    destChain: "SOLANA_DEVNET",
    amount: "1",
    metadata: {},
    steps: Object.entries(steps).map(([name, stepStatus]) => ({
      stepId: name,
      stepType: `CCTP_${name.toUpperCase()}` as TransferPlanStepType,
      status: stepStatus,
    })),
  };
}

const C = "CONFIRMED";
const P = "PENDING";

test.each<[Statuses, string, string | undefined]>([
  [{}, "COMPLETED", undefined],
  [{ burn: C, attestation: "READY", claim: C }, "COMPLETED", undefined],
  [{ burn: C, attestation: "READY", claim: P }, "IN_PROGRESS", "claim"],
  [{ burn: "READY", attestation: C, claim: C }, "IN_PROGRESS", "burn"],
  [{ burn: C, attestation: C, claim: "FAILED" }, "FAILED", "claim"],
  // A finished step alone doesn't make the plan IN_PROGRESS.
  [{ burn: C, attestation: P, claim: P }, P, "attestation"],
])("%j give the status %s and the current step %s", (steps, status, current) => {
  const plan = planWith(steps);
  expect(derivePlanStatus(plan.steps)).toBe(status);
  expect(getCurrentStep(plan)?.stepId).toBe(current);
});

test.each<[string, Statuses, string, string | undefined]>([
  ["a burn that is on its way", { burn: "SUBMITTED", attestation: P, claim: P }, P, "burn"],
  ["an attestation to come", { burn: C, attestation: P, claim: P }, "IN_PROGRESS", "attestation"],
  ["an odd state", { burn: C, attestation: "SUBMITTED", claim: P }, "IN_PROGRESS", undefined],
  ["no attestation step", { burn: C, claim: P }, "IN_PROGRESS", undefined],
  ["a failed claim", { burn: P, attestation: P, claim: "FAILED" }, "FAILED", "claim"],
  ["money without attestation", { burn: C, attestation: "FAILED", claim: P }, "FAILED", "claim"],
  ["the same, given up", { burn: C, attestation: P, claim: P }, "EXPIRED", "claim"],
  ["a status of a later backend", { burn: C, attestation: P, claim: P }, "REFUSED", "claim"],
])("picks the right step with %s", (_, steps, status, current) => {
  const plan = planWith(steps, status as TransferPlanStatus);
  expect(getCurrentExecutableStep(plan)?.stepId).toBe(current);
});

test.each<[TransferPlanStatus, Statuses, boolean]>([
  [P, { burn: P }, true],
  ["IN_PROGRESS", { burn: P }, true],
  ["FAILED", { burn: P }, false],
  ["FAILED", { burn: "FAILED" }, true],
  ["EXPIRED", { burn: P }, false],
  ["EXPIRED", { burn: "FAILED" }, false],
  ["EXPIRED", { burn: C, claim: P }, true],
  ["EXPIRED", { burn: P, claim: P }, false],
])("a plan that is %s with %j allows its last step: %s", (status, steps, isAllowed) => {
  const plan = planWith(steps, status);
  expect(isStepAllowed(plan, plan.steps.at(-1)!)).toBe(isAllowed);
});

test("directions follow the chains' names, and other pairs have no route", () => {
  expect(mapToCctpDirection("BASE_MAINNET", "SOLANA")).toBe("base->solana");
  expect(mapToCctpDirection("SOLANA", "BASE_MAINNET")).toBe("solana->base");
  expect(mapToCctpDirection("BASE_MAINNET", "SOLANA_DEVNET")).toBe("base-sepolia->solana-devnet");
  expect(() => mapToCctpDirection("BASE_MAINNET", "BASE_SEPOLIA")).toThrow(
    "Unsupported chain pair: BASE_MAINNET -> BASE_SEPOLIA",
  );
  expect(routeOf({ ...planWith({}), destChain: "BASE_MAINNET" })).toBeUndefined();
});

describe("readiness", () => {
  const ready: StepReadiness = {
    currentStep: { stepId: "s", stepType: "CCTP_BURN", status: P },
    route: resolveCctpRoute("base->solana"),
    evmLoading: false,
    hasKernelClient: true,
    hasTurnkeySigner: true,
    hasSolanaPaymasterAddress: true,
    isSolanaFeeLoading: false,
  };
  const claim = { stepId: "s", stepType: "CCTP_CLAIM", status: "FAILED" } as const;

  test.each<[string, Partial<StepReadiness>, boolean]>([
    ["a burn on Base", { hasTurnkeySigner: false, isSolanaFeeLoading: true }, true],
    ["a burn on Base without a client", { hasKernelClient: false }, false],
    ["a claim on Solana", { currentStep: claim, hasKernelClient: false }, true],
    ["a claim on Solana without a fee", { currentStep: claim, isSolanaFeeLoading: true }, false],
    ["anything while the account opens", { currentStep: claim, evmLoading: true }, false],
    ["a step on its way", { currentStep: { ...claim, status: "SUBMITTED" } }, false],
    [
      "an attestation",
      { currentStep: { stepId: "s", stepType: "CCTP_ATTESTATION", status: P } },
      false,
    ],
    ["a plan without a route", { route: undefined }, false],
  ])("%s", (_, change, answer) => {
    expect(canExecuteTransferPlanStep({ ...ready, ...change })).toBe(answer);
  });
});

import {
  failure,
  getAutoExecutionPauseKey,
  getCurrentExecutableStep,
  isStepAllowed,
  type StepExecutionResult,
} from "../execution";
import { getStepByType, type TransferPlanStep } from "../model";
import { transferPlanService } from "../service";
import { executeBurnStep, findLandedBurn } from "./burn";
import { executeClaimStep } from "./claim";
import type { StepRunContext } from "./context";

/**
 * Asks the backend whether a burn is still wanted: what the app shows of a plan may be old, and the plan may
 * have been given up since. A claim is always wanted.
 */
export async function isStillDue(
  step: TransferPlanStep,
  { planId }: StepRunContext,
): Promise<boolean> {
  if (step.stepType !== "CCTP_BURN") return true;
  const plan = planId ? await transferPlanService.getPlan(planId) : null;
  const now = getCurrentExecutableStep(plan);
  if (!plan || !now) return false;
  return (
    getAutoExecutionPauseKey(now) === getAutoExecutionPauseKey(step) && isStepAllowed(plan, now)
  );
}

export async function runStep(
  step: TransferPlanStep,
  context: StepRunContext,
): Promise<StepExecutionResult> {
  switch (step.stepType) {
    case "CCTP_BURN": {
      const claimed = step.status === "FAILED" && (await claimLandedBurn(step, context));
      return claimed || executeBurnStep(step, context);
    }
    case "CCTP_CLAIM":
      return executeClaimStep(step, context);
    default:
      return failure(`Unknown step type: ${step.stepType}`);
  }
}

/** Where the backend has given up on a burn that landed after all, only the claim is missing. */
async function claimLandedBurn(burn: TransferPlanStep, context: StepRunContext) {
  const { plan, planId } = context;
  const claim = plan && getStepByType(plan, "CCTP_CLAIM");
  const txHash = planId && claim && (await findLandedBurn(planId, burn.stepId));
  if (!txHash) return undefined;
  const steps = plan.steps.map((step) => (step === burn ? { ...burn, txHash } : step));
  return executeClaimStep(claim, { ...context, plan: { ...plan, steps } });
}

import { sleep } from "@/core/async";
import { tokenManager } from "@/core/session/tokenManager";
import { toast } from "@/ui/toast/toast";
import { getErrorMessage } from "@/wallet/errorMessages";
import { planStepPayment } from "@/wallet/evm/useEIP7702Account";
import { forgetPayment } from "@/wallet/payments/journal";
import {
  failure,
  getAutoExecutionPauseKey,
  getCurrentExecutableStep,
  type StepExecutionResult,
} from "./execution";
import { getStepByType, type TransferPlan, type TransferPlanStep } from "./model";
import { executeBurnStep, findLandedBurn } from "./steps/burn";
import { executeClaimStep } from "./steps/claim";
import { log, type StepRunContext } from "./steps/context";

export interface ExecutorInputs {
  context: StepRunContext;
  /** Whether the plan and the device are ready for the current step. */
  canExecute: boolean;
}

export interface ExecutorState {
  isExecuting: boolean;
  /** What the user reads about the last run, if it failed. */
  executionError: string | null;
  /** A step has been carried out, and the backend doesn't say so yet. */
  awaitsBackend: boolean;
}

/** Milliseconds until the chain is asked again how a payment ended. */
const pause = 5000;

async function run(step: TransferPlanStep, context: StepRunContext): Promise<StepExecutionResult> {
  switch (step.stepType) {
    case "CCTP_BURN":
      return (
        (step.status === "FAILED" && (await claimLandedBurn(step, context))) ||
        executeBurnStep(step, context)
      );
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

export type StepExecutor = ReturnType<typeof createStepExecutor>;

/**
 * Carries out the steps of a plan that are the device's part, one at a time and each by itself as soon as it
 * is due. A step that failed waits until the backend moves it on or the user asks for it. That nothing is
 * burned twice is not decided here: the journal of started payments sees to it, also across restarts.
 */
export function createStepExecutor(onCarriedOut: (planId: string) => void) {
  let inputs: ExecutorInputs | undefined;
  let state: ExecutorState = { isExecuting: false, executionError: null, awaitsBackend: false };
  let isActive = false;
  let pauseKey: string | undefined;
  let lastToast: string | undefined;
  const carriedOut = new Set<string>();
  const settled = new Set<string>();
  const listeners = new Set<() => void>();

  const currentStep = () => getCurrentExecutableStep(inputs?.context.plan);

  function change(part: Partial<ExecutorState>) {
    const next = { ...state, ...part };
    const names = Object.keys(part) as (keyof ExecutorState)[];
    if (names.every((name) => next[name] === state[name])) return;
    state = next;
    for (const listener of listeners) listener();
  }

  /** What the backend has confirmed need not be remembered any more. */
  function forgetSettled({ planId, steps }: TransferPlan) {
    const userId = tokenManager.getCredentials()?.userId ?? "";
    for (const { stepId, stepType, status } of steps) {
      if (status !== "CONFIRMED" || stepType === "CCTP_ATTESTATION" || settled.has(stepId))
        continue;
      settled.add(stepId);
      forgetPayment({ userId, ...planStepPayment(planId, stepId) }).catch((error: unknown) =>
        log.error("A settled payment stays recorded", error),
      );
    }
  }

  /** Starts whatever is due. */
  function consider() {
    const step = currentStep();
    const key = getAutoExecutionPauseKey(step);
    if (pauseKey && pauseKey !== key) {
      pauseKey = undefined;
      change({ executionError: null });
    }
    change({
      awaitsBackend:
        step !== undefined && step.status !== "SUBMITTED" && carriedOut.has(step.stepId),
    });
    const isDue =
      isActive &&
      inputs?.canExecute === true &&
      !state.isExecuting &&
      step?.status === "PENDING" &&
      !carriedOut.has(step.stepId) &&
      pauseKey === undefined;
    if (!isDue) return;
    const { stepId, stepType, status } = step;
    log.info("Auto-executing step", { stepId, stepType, status });
    void executeCurrentStep();
  }

  /** As long as nobody knows how a payment ended, the chain is asked again, and nothing is said. */
  async function runUntilKnown(step: TransferPlanStep, context: StepRunContext) {
    for (;;) {
      const result = await run(step, context);
      const now = getAutoExecutionPauseKey(currentStep());
      const isWanted = isActive && now === getAutoExecutionPauseKey(step);
      if (result.success || !result.isOpen || !isWanted) return result;
      await sleep(pause);
    }
  }

  function tellFailure({ stepId }: TransferPlanStep, text: string) {
    const key = `${stepId}:${text}`;
    if (isActive && key !== lastToast) toast.error(text);
    lastToast = key;
  }

  async function executeCurrentStep(): Promise<StepExecutionResult> {
    const step = currentStep();
    if (!step || !inputs) return failure("No step to execute");
    if (!inputs.canExecute) return failure("Cannot execute current step");
    if (state.isExecuting) return failure("Step already executing");
    const { stepId } = step;
    if (step.status === "PENDING" && carriedOut.has(stepId)) {
      return failure("Step already submitted");
    }

    change({ isExecuting: true, executionError: null });
    const { context } = inputs;
    const result = await runUntilKnown(step, context).catch((error: unknown) => {
      log.error("Step execution failed", error);
      return failure(error instanceof Error ? error.message : "Step execution failed");
    });
    log.info("Step execution result", { stepId, ...result });
    if (result.success) {
      carriedOut.add(stepId);
      pauseKey = undefined;
      onCarriedOut(context.planId!);
    } else if (!("isOpen" in result)) {
      pauseKey = getAutoExecutionPauseKey(step);
      const executionError = getErrorMessage(result.error);
      change({ executionError });
      tellFailure(step, executionError);
    }
    change({ isExecuting: false });
    consider();
    return result;
  }

  return {
    getState: () => state,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },

    /** Works until the function it gives is called. */
    start: () => {
      isActive = true;
      consider();
      return () => void (isActive = false);
    },

    /** Told of every change of the plan and of the tools. */
    update: (next: ExecutorInputs) => {
      inputs = next;
      if (next.context.plan) forgetSettled(next.context.plan);
      consider();
    },

    /** Lets a step that waits after a failure run again by itself. */
    resume: () => {
      pauseKey = undefined;
      consider();
    },

    executeCurrentStep,

    /** Tries a failed step again, whether the backend says that it failed or only this device knows. */
    retryCurrentStep: async (): Promise<StepExecutionResult> => {
      const step = currentStep();
      const isPaused = pauseKey !== undefined && pauseKey === getAutoExecutionPauseKey(step);
      if (!step || (step.status !== "FAILED" && !isPaused)) {
        return failure("No failed step to retry");
      }
      log.info("Retrying failed step", { stepId: step.stepId, planId: inputs?.context.planId });
      pauseKey = undefined;
      return executeCurrentStep();
    },
  };
}

import { errorMessage } from "@/core/api/errors";
import { sleep } from "@/core/async";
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
import type { TransferPlan, TransferPlanStep } from "./model";
import { log, type StepRunContext } from "./steps/context";
import { isStillDue, runStep } from "./steps/run";

export interface ExecutorInputs {
  context: StepRunContext;
  /** Whether the plan and the device are ready for the current step. */
  canExecute: boolean;
}

interface ExecutorState {
  isExecuting: boolean;
  /** What the user reads about the last run, if it failed. */
  executionError: string | null;
  /** A step has been carried out, and the backend doesn't say so yet. */
  awaitsBackend: boolean;
}

/** Milliseconds until the chain is asked again how a payment ended. */
const pause = 5000;

/**
 * Carries out the steps of a plan that are the device's part, one at a time and each by itself as soon as it
 * is due. A step that failed waits until the backend moves it on or the user asks for it. That nothing is
 * burned twice is not decided here: the journal of started payments sees to it, also across restarts.
 */
export function createStepExecutor(refreshPlan: (planId: string) => void) {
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
    for (const { stepId, stepType, status } of steps) {
      if (status !== "CONFIRMED" || stepType === "CCTP_ATTESTATION" || settled.has(stepId))
        continue;
      settled.add(stepId);
      forgetPayment(planStepPayment(planId, stepId)).catch((error: unknown) =>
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

  const isWanted = (step: TransferPlanStep) =>
    isActive &&
    inputs?.canExecute === true &&
    getAutoExecutionPauseKey(currentStep()) === getAutoExecutionPauseKey(step);

  /**
   * As long as nobody knows how a payment ended, the chain is asked again, and nothing is said. Gives nothing
   * where the plan has moved on meanwhile.
   */
  async function runUntilKnown(
    step: TransferPlanStep,
    context: StepRunContext,
  ): Promise<StepExecutionResult | undefined> {
    try {
      let isDue: boolean | undefined = await isStillDue(step, context);
      let result: StepExecutionResult | undefined;
      while (isDue !== false) {
        if (isDue) {
          result = await runStep(step, context);
          if (result.success || !result.isOpen) return result;
        }
        await sleep(pause);
        if (!isWanted(step)) return result;
        // A payment that got lost is made anew, which a plan that was given up meanwhile must not see.
        isDue = await isStillDue(step, context).catch(() => undefined);
      }
      return undefined;
    } catch (error) {
      log.error("Step execution failed", error);
      return failure(errorMessage(error, "Step execution failed"));
    }
  }

  function tellFailure({ stepId }: TransferPlanStep, text: string) {
    change({ executionError: text });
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
    const result = await runUntilKnown(step, context);
    log.info("Step execution result", { stepId, ...result });
    if (result?.success) carriedOut.add(stepId);
    else if (!result?.isOpen) pauseKey = getAutoExecutionPauseKey(step);
    if (!result || result.success) refreshPlan(context.planId!);
    else if (!result.isOpen) tellFailure(step, getErrorMessage(result.error));
    change({ isExecuting: false });
    consider();
    return result ?? failure("Cannot execute current step");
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

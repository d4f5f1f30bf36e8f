import { sleep } from "@/core/async";
import { store } from "@/core/store";
import { i18n } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { getErrorMessage } from "@/wallet/errorMessages";
import {
  failure,
  getAutoExecutionPauseKey,
  getCurrentExecutableStep,
  type StepExecutionResult,
} from "./execution";
import type { TransferPlan, TransferPlanStep } from "./model";
import { moveNameOf } from "./sheet/progressTexts";
import { transferPlanSheetVisibleAtom } from "./state";
import { log, type StepRunContext } from "./steps/context";
import { runStep } from "./steps/run";

export interface ExecutorInputs {
  context: StepRunContext;
  /** Whether the plan and the device are ready for the current step. */
  canExecute: boolean;
}

interface ExecutorState {
  isExecuting: boolean;
  /** The error text of the last run, if it failed. */
  executionError: string | null;
  /** A step has been executed, and the backend doesn't report it yet. */
  awaitsBackend: boolean;
}

/** Milliseconds until the chain is asked again how a payment ended. */
const recheckInterval = 5000;

/** How many milliseconds of a try count, because the phone may have slept during it. */
const longestTry = 30_000;

/** Milliseconds for which a claim is repeated silently while nobody answers, and from then on between two tries. */
const patience = 60_000;

/**
 * Runs a plan's burn and claim automatically as they become due, one at a time. A failed step is
 * paused until its status changes or the user retries. The payment journal, not this executor,
 * prevents a second burn, also across restarts.
 */
export function createStepExecutor(refreshPlan: (planId: string) => void) {
  let inputs: ExecutorInputs | undefined;
  let state: ExecutorState = { isExecuting: false, executionError: null, awaitsBackend: false };
  let isActive = false;
  let pauseKey: string | undefined;
  let lastToast: string | undefined;
  const executed = new Set<string>();
  const listeners = new Set<() => void>();

  const currentStep = () => getCurrentExecutableStep(inputs?.context.plan);

  function change(part: Partial<ExecutorState>) {
    const next = { ...state, ...part };
    const names = Object.keys(part) as (keyof ExecutorState)[];
    if (names.every((name) => next[name] === state[name])) return;
    state = next;
    for (const listener of listeners) listener();
  }

  /** Starts whatever is due. */
  function runDueStep() {
    const step = currentStep();
    const key = getAutoExecutionPauseKey(step);
    if (pauseKey && pauseKey !== key) {
      pauseKey = undefined;
      change({ executionError: null });
    }
    change({
      awaitsBackend: step !== undefined && step.status !== "SUBMITTED" && executed.has(step.stepId),
    });
    const isDue =
      isActive &&
      inputs?.canExecute === true &&
      !state.isExecuting &&
      step?.status === "PENDING" &&
      !executed.has(step.stepId) &&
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
   * Repeats the step silently while its payment is open and the plan still stands at it. A claim is harmless to
   * repeat, so it also goes on while nobody answers, and the user is told if that lasts.
   */
  async function runUntilKnown(step: TransferPlanStep, context: StepRunContext) {
    let unansweredFor = 0;
    for (;;) {
      const triedAt = Date.now();
      const result = await runStep(step, context);
      if (!result || result.success) return result;
      let pause = recheckInterval;
      if (!result.isOpen) {
        if (step.stepType !== "CCTP_CLAIM" || !result.isUnanswered) return result;
        if (unansweredFor > patience) {
          toastFailure(step, context.plan, i18n.t("common.connectionIssue"));
          pause = patience;
        }
        unansweredFor += Math.min(Date.now() - triedAt, longestTry) + pause;
      }
      // Another plan, whose step may be due by then, doesn't wait for the whole pause.
      for (let waited = 0; waited < pause; waited += recheckInterval) {
        await sleep(recheckInterval);
        if (!isWanted(step)) return { ...result, isOpen: true as const };
      }
    }
  }

  /** Tells of each failure once. */
  function toastFailure(
    { stepId }: TransferPlanStep,
    plan: TransferPlan | undefined,
    text: string,
  ) {
    const key = `${stepId}:${text}`;
    // While the sheet is closed, the failure must not be taken for that of another payment.
    const isInSight = store.get(transferPlanSheetVisibleAtom);
    const name = isInSight || !plan ? undefined : moveNameOf(plan, i18n.t);
    if (isActive && key !== lastToast) toast.error(text, name);
    lastToast = key;
  }

  async function executeCurrentStep(): Promise<StepExecutionResult> {
    const step = currentStep();
    if (!step || !inputs) return failure("No step to execute");
    if (!inputs.canExecute) return failure("Cannot execute current step");
    if (state.isExecuting) return failure("Step already executing");
    const { stepId } = step;
    if (step.status === "PENDING" && executed.has(stepId)) {
      return failure("Step already submitted");
    }

    change({ isExecuting: true, executionError: null });
    const { context } = inputs;
    const result = await runUntilKnown(step, context);
    log.info("Step execution result", { stepId, ...result });
    if (result?.success) executed.add(stepId);
    else if (!result?.isOpen) pauseKey = getAutoExecutionPauseKey(step);
    if (!result || result.success) refreshPlan(context.planId!);
    else if (!result.isOpen) {
      const text = getErrorMessage(result.error);
      change({ executionError: text });
      toastFailure(step, context.plan, text);
    }
    change({ isExecuting: false });
    runDueStep();
    return result ?? failure("Cannot execute current step");
  }

  return {
    getState: () => state,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },

    /** Returns a function that stops the executor. */
    start: () => {
      isActive = true;
      runDueStep();
      return () => void (isActive = false);
    },

    /** Must be called whenever the plan or the wallet changes. */
    update: (next: ExecutorInputs) => {
      inputs = next;
      runDueStep();
    },

    /** Lets a paused step run again. */
    resume: () => {
      pauseKey = undefined;
      runDueStep();
    },

    executeCurrentStep,

    /** Retries a step that failed on the backend or only on this device. */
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

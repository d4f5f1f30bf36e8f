import type { TransferPlanStep, TransferPlanStepStatus } from "./model";
import { failure, getCurrentExecutableStep, type StepExecutionResult } from "./execution";
import { usePlanDetail } from "./queries";

export interface TransferPlanExecution {
  /** The step at which the plan stands. */
  currentStep: TransferPlanStep | null;
  /** -1 while there is none. */
  currentStepIndex: number;
  totalSteps: number;
  canExecute: boolean;
  isStepPending(stepId: string): boolean;
  isStepReady(stepId: string): boolean;
  isStepSubmitted(stepId: string): boolean;
  isStepConfirmed(stepId: string): boolean;
  isStepFailed(stepId: string): boolean;
  isExecuting: boolean;
  executionError: string | null;
  executeCurrentStep(): Promise<StepExecutionResult>;
  /** Tries a failed step again. */
  retryCurrentStep(): Promise<StepExecutionResult>;
}

/** Carries a plan on. The app mounts it once, in the plan's sheet. */
export function useTransferPlanExecution(planId: string | null): TransferPlanExecution {
  const { data: plan } = usePlanDetail(planId, { polling: true });
  const currentStep = getCurrentExecutableStep(plan);
  const has = (status: TransferPlanStepStatus) => (stepId: string) =>
    plan?.steps.find((step) => step.stepId === stepId)?.status === status;
  // The burn and the claim themselves are not written yet.
  const refuse = async () => failure("Cannot execute current step");
  return {
    currentStep: currentStep ?? null,
    currentStepIndex: currentStep ? plan!.steps.indexOf(currentStep) : -1,
    totalSteps: plan?.steps.length ?? 0,
    canExecute: false,
    isStepPending: has("PENDING"),
    isStepReady: has("READY"),
    isStepSubmitted: has("SUBMITTED"),
    isStepConfirmed: has("CONFIRMED"),
    isStepFailed: has("FAILED"),
    isExecuting: false,
    executionError: null,
    executeCurrentStep: refuse,
    retryCurrentStep: refuse,
  };
}

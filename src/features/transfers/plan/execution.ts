import { resolveCctpRoute, type CctpDirection, type CctpRoute } from "../cctp/routes";
import {
  getFailedStep,
  getStepByType,
  isBurned,
  isPlanComplete,
  type TransferPlan,
  type TransferPlanStep,
} from "./model";

/** The result of running a step on the device. */
export type StepExecutionResult =
  | { success: true; txHash: string; error?: undefined }
  | {
      success: false;
      error: string;
      txHash?: undefined;
      /** The outcome is unknown rather than failed, and the executor will check again. */
      isOpen?: true;
      /** Nobody has refused the step: a service was down or out of reach. */
      isUnanswered?: boolean;
    };

export const failure = (error: string) => ({ success: false, error }) as const;

export function mapToCctpDirection(source: string, destination: string): CctpDirection {
  const isTestnet = /SEPOLIA|DEVNET/.test(source + destination);
  if (source.includes("BASE") && destination.includes("SOLANA")) {
    return isTestnet ? "base-sepolia->solana-devnet" : "base->solana";
  }
  if (source.includes("SOLANA") && destination.includes("BASE")) {
    return isTestnet ? "solana-devnet->base-sepolia" : "solana->base";
  }
  throw new Error(`Unsupported chain pair: ${source} -> ${destination}`);
}

/** Undefined when the plan's chains have no route. */
export function routeOf({ sourceChain, destChain }: TransferPlan): CctpRoute | undefined {
  try {
    return resolveCctpRoute(mapToCctpDirection(sourceChain, destChain));
  } catch {
    return undefined;
  }
}

const isOpen = (step: TransferPlanStep | undefined) =>
  step?.status === "PENDING" || step?.status === "SUBMITTED";

/** The plan's current step. A failed step takes precedence. */
export function getCurrentExecutableStep(
  plan: TransferPlan | null | undefined,
): TransferPlanStep | undefined {
  if (!plan) return undefined;
  const burn = getStepByType(plan, "CCTP_BURN");
  const attestation = getStepByType(plan, "CCTP_ATTESTATION");
  const claim = getStepByType(plan, "CCTP_CLAIM");
  const isAttested = attestation?.status === "READY" || attestation?.status === "CONFIRMED";
  // When the backend won't fetch the attestation, the claim asks Circle for it. Nobody knows what it does
  // in a status that is new to this version.
  const isFollowed = plan.status === "PENDING" || plan.status === "IN_PROGRESS";
  const isLeftToDevice = !isFollowed || burn?.isMissedByBackend === true;
  if (attestation && !isAttested && isBurned(plan) && isLeftToDevice) {
    return isPlanComplete(plan) ? undefined : claim;
  }

  const failed = getFailedStep(plan);
  if (failed) return failed;
  if (isOpen(burn)) return burn;
  if (attestation?.status === "PENDING") return attestation;
  return isAttested && isOpen(claim) ? claim : undefined;
}

/**
 * Whether the plan's status allows a step to run. Nothing is burned for an expired plan, because
 * the backend wouldn't fetch its attestation, but burned money may always be claimed.
 */
export const isStepAllowed = (plan: TransferPlan, { stepType, status }: TransferPlanStep) =>
  (stepType === "CCTP_CLAIM" && isBurned(plan)) ||
  plan.status === "PENDING" ||
  plan.status === "IN_PROGRESS" ||
  (plan.status === "FAILED" && status === "FAILED");

/** A failed step is paused under this key until its status changes. */
export const getAutoExecutionPauseKey = (step: TransferPlanStep | undefined) =>
  step && `${step.stepId}:${step.status}`;

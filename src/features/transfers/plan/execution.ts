import { resolveCctpRoute, type CctpDirection, type CctpRoute } from "../cctp/routes";
import {
  getFailedStep,
  getStepByType,
  isBurned,
  isPlanComplete,
  isPlanOver,
  type TransferPlan,
  type TransferPlanStep,
} from "./model";

/** How the device's part in a step went. */
export type StepExecutionResult =
  | { success: true; txHash: string; error?: undefined }
  | {
      success: false;
      error: string;
      txHash?: undefined;
      /** It may have gone well all the same: only the chain can tell, and will be asked again. */
      isOpen?: true;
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

/** None for a plan between chains that have no route. */
export function routeOf({ sourceChain, destChain }: TransferPlan): CctpRoute | undefined {
  try {
    return resolveCctpRoute(mapToCctpDirection(sourceChain, destChain));
  } catch {
    return undefined;
  }
}

const isOpen = (step: TransferPlanStep | undefined) =>
  step?.status === "PENDING" || step?.status === "SUBMITTED";

/** The step at which the plan stands: a failed one before all others. */
export function getCurrentExecutableStep(
  plan: TransferPlan | null | undefined,
): TransferPlanStep | undefined {
  if (!plan) return undefined;
  const burn = getStepByType(plan, "CCTP_BURN");
  const attestation = getStepByType(plan, "CCTP_ATTESTATION");
  const claim = getStepByType(plan, "CCTP_CLAIM");
  const isAttested = attestation?.status === "READY" || attestation?.status === "CONFIRMED";
  // When the backend won't fetch the attestation, the claim asks Circle for it.
  const isLeftToDevice = isPlanOver(plan) || burn?.isMissedByBackend === true;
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
 * Whether a step may still be carried out, seen from its plan. Nothing is burned for a plan that the backend
 * has given up, since nobody would prepare the claim; but what is burned may always be claimed.
 */
export const isStepAllowed = (plan: TransferPlan, { stepType, status }: TransferPlanStep) =>
  (stepType === "CCTP_CLAIM" && isBurned(plan)) ||
  plan.status === "PENDING" ||
  plan.status === "IN_PROGRESS" ||
  (plan.status === "FAILED" && status === "FAILED");

/** A step that failed waits under this key until the backend moves it on. */
export const getAutoExecutionPauseKey = (step: TransferPlanStep | undefined) =>
  step && `${step.stepId}:${step.status}`;

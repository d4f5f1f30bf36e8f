import { resolveCctpRoute, type CctpDirection, type CctpRoute } from "../cctp/routes";
import { getFailedStep, getStepByType, type TransferPlan, type TransferPlanStep } from "./model";

/** How the device's part in a step went. */
export type StepExecutionResult =
  | { success: true; txHash: string; error?: undefined }
  | { success: false; error: string; txHash?: undefined };

export const failure = (error: string): StepExecutionResult => ({ success: false, error });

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
  const failed = getFailedStep(plan);
  if (failed) return failed;
  const burn = getStepByType(plan, "CCTP_BURN");
  if (isOpen(burn)) return burn;
  const attestation = getStepByType(plan, "CCTP_ATTESTATION");
  if (attestation?.status === "PENDING") return attestation;
  const claim = getStepByType(plan, "CCTP_CLAIM");
  const isVouchedFor = attestation?.status === "READY" || attestation?.status === "CONFIRMED";
  return isVouchedFor && isOpen(claim) ? claim : undefined;
}

/** A step that failed waits under this key until the backend moves it on. */
export const getAutoExecutionPauseKey = (step: TransferPlanStep | undefined) =>
  step && `${step.stepId}:${step.status}`;

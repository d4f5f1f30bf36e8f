import type { CctpRoute } from "../cctp/routes";
import type { TransferPlanStep } from "./model";

export interface StepReadiness {
  currentStep: TransferPlanStep | null | undefined;
  /** Absent when the plan's chains have no route. */
  route: CctpRoute | null | undefined;
  /** The smart account is being set up. */
  evmLoading: boolean;
  hasKernelClient: boolean;
  hasTurnkeySigner: boolean;
  hasSolanaPaymasterAddress: boolean;
  isSolanaFeeLoading: boolean;
}

/**
 * Whether the wallet is ready for a step: on the source chain for a burn, on the destination for a
 * claim.
 */
export function canExecuteTransferPlanStep({
  currentStep,
  route,
  evmLoading,
  hasKernelClient,
  hasTurnkeySigner,
  hasSolanaPaymasterAddress,
  isSolanaFeeLoading,
}: StepReadiness): boolean {
  if (!currentStep || !route || evmLoading) return false;
  const { stepType, status } = currentStep;
  if (stepType === "CCTP_ATTESTATION" || (status !== "PENDING" && status !== "FAILED"))
    return false;
  const acting = stepType === "CCTP_BURN" ? route.sourceChain : route.destinationChain;
  return acting === "solana"
    ? hasTurnkeySigner && hasSolanaPaymasterAddress && !isSolanaFeeLoading
    : hasKernelClient;
}

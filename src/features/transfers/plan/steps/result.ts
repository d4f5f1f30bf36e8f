import { rawMessageOf } from "@/core/api/errors";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { failure, type StepExecutionResult } from "../execution";
import { log } from "./context";

/** Turns whatever a step throws into a result that the plan's sheet can show. */
export async function resultOf(
  logMessage: string,
  fallback: string,
  work: () => Promise<string>,
): Promise<StepExecutionResult> {
  try {
    return { success: true, txHash: await work() };
  } catch (error) {
    if (error instanceof OutcomeUnknown) {
      log.warn("The outcome of a step's payment is unknown", error);
      // The cause tells a claim that its attestation has expired in the meantime.
      return { ...failure(rawMessageOf(error.cause, error.message)), isOpen: true };
    }
    log.error(logMessage, error);
    return failure(rawMessageOf(error, fallback));
  }
}

import { errorMessage } from "@/core/api/errors";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { failure, type StepExecutionResult } from "../execution";
import { log } from "./context";

/** A step's run never throws: the plan's sheet shows what came of it. */
export async function resultOf(
  complaint: string,
  fallback: string,
  work: () => Promise<string>,
): Promise<StepExecutionResult> {
  try {
    return { success: true, txHash: await work() };
  } catch (error) {
    if (error instanceof OutcomeUnknown) {
      log.warn("The end of a step's payment is open", error);
      return { ...failure(error.message), isOpen: true };
    }
    log.error(complaint, error);
    return failure(errorMessage(error, fallback));
  }
}

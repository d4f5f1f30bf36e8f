import { failureStatus, isConnectionLost, rawMessageOf } from "@/core/api/errors";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { failure, type StepExecutionResult } from "../execution";
import { log } from "./context";

const isOutage = (status = 0) => status === 429 || (status >= 500 && status < 600);

/** The chains' libraries keep some statuses and timeouts only in their messages. */
function isUnanswered(error: unknown): boolean {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    if (isOutage(failureStatus(cause)) || isConnectionLost(cause)) return true;
  }
  return /timeout|timed out|took too long|(^|Error: )(429|5\d\d) /i.test(rawMessageOf(error, ""));
}

export const failureOf = (error: unknown, fallback: string): StepExecutionResult => ({
  ...failure(rawMessageOf(error, fallback)),
  isUnanswered: isUnanswered(error),
});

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
    return failureOf(error, fallback);
  }
}

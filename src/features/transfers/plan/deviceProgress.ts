import { withTimeout } from "@/core/async";
import { correctedNow, isCertainlyOlder } from "@/core/clock";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/session/tokenManager";
import {
  closePayment,
  findPayment,
  planStepPayment,
  type StartedPayment,
} from "@/wallet/payments/journal";
import { paymentEnd } from "@/wallet/payments/payOnce";
import { isClaimed, rememberClaimed } from "./deviceRecords";
import { getStepByType, type TransferPlan, type TransferPlanStep } from "./model";

/*
 * The backend can miss a transaction, it never changes an expired plan again, and it may answer as it
 * would have some time ago. What the payment journal and the chain prove therefore overrides what it
 * says about a plan.
 */

const log = logger.child({ module: "planDeviceProgress" });

/** Milliseconds that the backend gets to notice a burn before the device asks Circle itself. */
const backendGrace = 120_000;
/** Milliseconds after which an operation that the bundler took and that hasn't landed counts as dropped. */
const droppedAfter = 10 * 60_000;
/** A slow chain must not hold up reading the plan. */
const chainTimeout = 3000;

const logFailure = (error: unknown) => log.error("Failed to update a plan's records", error);

/** Remembers that a plan's money has arrived, after which none of its payments is open. */
export async function recordClaimed({ planId, steps }: TransferPlan, userId: string) {
  try {
    await rememberClaimed(userId, planId);
    for (const { stepId, txHash } of steps) {
      await closePayment({ ...planStepPayment(planId, stepId), userId }, txHash);
    }
  } catch (error) {
    logFailure(error);
  }
}

/** Rejects when the device's storage fails, because the backend's view alone may be wrong. */
export async function withDeviceProgress(plan: TransferPlan): Promise<TransferPlan> {
  const userId = signedInUserId();
  const steps = await Promise.all(
    plan.steps.map(async (step) => {
      const entry = await findPayment({ ...planStepPayment(plan.planId, step.stepId), userId });
      const known = entry ? await applyJournalEntry(step, entry) : step;
      if (known.status !== "SUBMITTED") return known;
      // An expired plan would wait for a lost claim for ever, and claiming twice is harmless.
      const isStuck =
        plan.status === "EXPIRED"
          ? known.stepType === "CCTP_CLAIM"
          : known.isOpenOnDevice && (await isDropped(known, entry!));
      return isStuck ? { ...known, status: "PENDING" as const } : known;
    }),
  );
  const known = { ...plan, steps };
  if (plan.status === "COMPLETED") return known;

  if (!(await isClaimed(userId, plan.planId))) {
    if (getStepByType(known, "CCTP_CLAIM")?.status !== "CONFIRMED") return known;
    await recordClaimed(plan, userId);
  }
  return {
    ...plan,
    status: "COMPLETED",
    steps: steps.map((step) => ({ ...step, status: "CONFIRMED" })),
  };
}

/**
 * Whether the backend waits for an operation that will never land. Sending it again is safe, because all
 * attempts share a nonce. But if the bundler never took this phone's burn, another phone's is on its way.
 */
async function isDropped({ stepType }: TransferPlanStep, entry: StartedPayment): Promise<boolean> {
  const { trace, startedAt } = entry;
  const mayRepeat = "operations" in trace && (trace.isAccepted || stepType === "CCTP_CLAIM");
  if (!mayRepeat || !(await isCertainlyOlder(startedAt, droppedAfter))) return false;
  // Only an answer counts: after a revert that can't be read now, another phone may have burned.
  const isOpen = paymentEnd(entry).then(
    (end) => end === undefined,
    () => false,
  );
  return withTimeout(isOpen, chainTimeout, false);
}

async function applyJournalEntry(
  step: TransferPlanStep,
  entry: StartedPayment,
): Promise<TransferPlanStep> {
  if (step.status === "CONFIRMED") {
    if (entry.closedAt === undefined) await closePayment(entry, step.txHash).catch(logFailure);
    return step;
  }
  const fromChain = () => paymentEnd(entry).catch(() => undefined);
  const result = entry.result ?? (await withTimeout(fromChain(), chainTimeout, undefined));
  if (!result) return { ...step, isOpenOnDevice: true };
  if ("reason" in result) return step;
  const isMissedByBackend = correctedNow() - entry.startedAt > backendGrace;
  return { ...step, status: "CONFIRMED", txHash: result.hash, isMissedByBackend };
}

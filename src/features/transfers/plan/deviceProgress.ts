import { createQueue, withTimeout } from "@/core/async";
import { logger } from "@/core/logger";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userRecord } from "@/core/userStorage";
import { planStepPayment } from "@/wallet/evm/useEIP7702Account";
import {
  findPayment,
  forgetPayment,
  signedInUser,
  type StartedPayment,
} from "@/wallet/payments/journal";
import { paymentEnd } from "@/wallet/payments/payOnce";
import { getStepByType, type TransferPlan, type TransferPlanStep } from "./model";

/*
 * The backend can miss a transaction, and it never changes an expired plan again. What the payment
 * journal and the chain prove therefore overrides what the backend says about a plan.
 */

const log = logger.child({ module: "planDeviceProgress" });

/** Milliseconds that the backend gets to notice a burn before the device asks Circle itself. */
const backendGrace = 120_000;
/** A slow chain must not hold up reading the plan. */
const chainTimeout = 3000;

/** The ids of plans whose claim has landed although the backend doesn't call them completed. */
const claimedPlans = userRecord<string[]>(AsyncStorageKey.ClaimedPlans);
const enqueue = createQueue();

const updateClaimed = (userId: string, edit: (planIds: string[]) => string[]) =>
  enqueue(async () => claimedPlans.write(userId, edit((await claimedPlans.read(userId)) ?? [])));

const logFailure = (error: unknown) => log.error("Failed to update a plan's records", error);

/** Remembers that a plan's money has arrived, after which its journal entries aren't needed. */
export async function recordClaimed({ planId, steps }: TransferPlan, userId: string) {
  try {
    await updateClaimed(userId, (ids) => [...new Set([...ids, planId])]);
    for (const { stepId } of steps) {
      await forgetPayment({ ...planStepPayment(planId, stepId), userId });
    }
  } catch (error) {
    logFailure(error);
  }
}

/** Rejects when the device's storage fails, because the backend's view alone may be wrong. */
export async function withDeviceProgress(plan: TransferPlan): Promise<TransferPlan> {
  const userId = signedInUser();
  const steps = await Promise.all(
    plan.steps.map(async (step) => {
      const entry = await findPayment({ ...planStepPayment(plan.planId, step.stepId), userId });
      const known = entry ? await applyJournalEntry(step, entry) : step;
      // An expired plan would wait for a lost claim for ever, and claiming twice is harmless.
      const isStuck =
        plan.status === "EXPIRED" &&
        known.stepType === "CCTP_CLAIM" &&
        known.status === "SUBMITTED";
      return isStuck ? { ...known, status: "PENDING" as const } : known;
    }),
  );
  const known = { ...plan, steps };
  // Read after the journal, because `recordClaimed` writes this list before it clears the journal.
  const isRecorded = (await claimedPlans.read(userId))?.includes(plan.planId) ?? false;

  if (plan.status === "COMPLETED") {
    const without = (ids: string[]) => ids.filter((id) => id !== plan.planId);
    if (isRecorded) await updateClaimed(userId, without).catch(logFailure);
    return known;
  }
  if (!isRecorded) {
    if (getStepByType(known, "CCTP_CLAIM")?.status !== "CONFIRMED") return known;
    await recordClaimed(plan, userId);
  }
  return {
    ...plan,
    status: "COMPLETED",
    steps: steps.map((step) => ({ ...step, status: "CONFIRMED" })),
  };
}

async function applyJournalEntry(
  step: TransferPlanStep,
  entry: StartedPayment,
): Promise<TransferPlanStep> {
  if (step.status === "CONFIRMED") {
    await forgetPayment(entry).catch(logFailure);
    return step;
  }
  const fromChain = () => paymentEnd(entry).catch(() => undefined);
  const result = entry.result ?? (await withTimeout(fromChain(), chainTimeout, undefined));
  if (!result) return { ...step, isOpenOnDevice: true };
  if ("reason" in result) return step;
  const isMissedByBackend = Date.now() - entry.startedAt > backendGrace;
  return { ...step, status: "CONFIRMED", txHash: result.hash, isMissedByBackend };
}

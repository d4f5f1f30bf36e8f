import { isRefused } from "@/core/api/errors";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { logger } from "@/core/logger";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userRecord } from "@/core/userStorage";
import { signedInUser } from "@/wallet/payments/journal";
import {
  isPlanOver,
  type CreateTransferPlanRequest,
  type PendingTransferInfo,
  type TransferPlan,
} from "./model";

/** Idempotency keys of requests that got no answer, by the move that they asked for. */
const unansweredKeys = userRecord<Partial<Record<string, string>>>(AsyncStorageKey.UnansweredPlans);
type Move = Pick<TransferPlan, "sourceChain" | "destChain" | "amount">;
const nameOf = ({ sourceChain, destChain, amount }: Move) =>
  [sourceChain, destChain, amount].join(" ");

/** Whether this phone has asked for such a move and got no answer. */
export const isUnanswered = async (move: Move) =>
  (await unansweredKeys.read(signedInUser()))?.[nameOf(move)] !== undefined;

/** The plans that were confirmed on this phone, newest first. */
const confirmedPlans = userRecord<string[]>(AsyncStorageKey.ConfirmedPlans);
const readConfirmed = async (userId: string) => (await confirmedPlans.read(userId)) ?? [];

/** False for a plan that the user has confirmed on another phone. */
export const isConfirmedHere = async (planId: string) =>
  (await readConfirmed(signedInUser())).includes(planId);

/** Old plans have expired, so a few are enough. */
const rememberConfirmed = async (userId: string, planId: string) =>
  confirmedPlans.write(userId, [planId, ...(await readConfirmed(userId))].slice(0, 20));

/**
 * Creates the plan for a confirmed move. An unanswered request may still arrive, even after a restart,
 * so its key is kept on the device and reused when the same move is confirmed again.
 */
export async function createPlanOnce(
  info: PendingTransferInfo,
  create: (request: CreateTransferPlanRequest) => Promise<TransferPlan>,
): Promise<TransferPlan> {
  const { sourceChain, destChain, contextLabel: _notSent, ...metadata } = info;
  const { amount } = metadata;
  const userId = signedInUser();
  const move = nameOf(info);
  const storeKey = async (key: string | undefined) =>
    unansweredKeys.write(userId, { ...(await unansweredKeys.read(userId)), [move]: key });
  const logFailure = (error: unknown) => logger.error("Failed to update a plan's key", error);
  const clearKey = () => storeKey(undefined).catch(logFailure);

  async function send(idempotencyKey: string) {
    await storeKey(idempotencyKey);
    try {
      const type = "SIMPLE_CCTP";
      const plan = await create({ idempotencyKey, type, sourceChain, destChain, amount, metadata });
      await rememberConfirmed(userId, plan.planId).catch(logFailure);
      await clearKey();
      return plan;
    } catch (error) {
      if (!isRefused(error)) throw new UnconfirmedRequest(error);
      await clearKey();
      throw error;
    }
  }

  const earlierKey = (await unansweredKeys.read(userId))?.[move];
  const earlier = earlierKey ? await send(earlierKey) : undefined;
  // A plan that has ended in the meantime is not the move that the user asks for now.
  return earlier && !isPlanOver(earlier) ? earlier : send(crypto.randomUUID());
}

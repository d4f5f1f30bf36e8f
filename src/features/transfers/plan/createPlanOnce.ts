import { isRefused } from "@/core/api/errors";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/session/tokenManager";
import { readUnansweredKey, rememberConfirmed, storeUnansweredKey } from "./deviceRecords";
import {
  isPlanOver,
  type CreateTransferPlanRequest,
  type PendingTransferInfo,
  type TransferPlan,
} from "./model";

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
  const userId = signedInUserId();
  const logFailure = (error: unknown) => logger.error("Failed to update a plan's key", error);
  const clearKey = () => storeUnansweredKey(userId, info, undefined).catch(logFailure);

  async function send(idempotencyKey: string) {
    await storeUnansweredKey(userId, info, idempotencyKey);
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

  const earlierKey = await readUnansweredKey(userId, info);
  const earlier = earlierKey ? await send(earlierKey) : undefined;
  // A plan that has ended in the meantime is not the move that the user asks for now.
  return earlier && !isPlanOver(earlier) ? earlier : send(crypto.randomUUID());
}

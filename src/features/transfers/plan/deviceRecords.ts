import { atom } from "jotai";
import { createQueue } from "@/core/async";
import { logger } from "@/core/logger";
import { isNewRecord } from "@/core/readAfterChanges";
import { signedInUserId } from "@/core/session/tokenManager";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userRecord, userStoredAtom } from "@/core/userStorage";
import type { TransferPlan } from "./model";

/*
 * What this phone alone knows of its user's moves, besides their payments, which are in the payment journal.
 * All of it outlasts a restart and a sign-out.
 */

type Move = Pick<TransferPlan, "sourceChain" | "destChain" | "amount">;
const nameOf = ({ sourceChain, destChain, amount }: Move) =>
  [sourceChain, destChain, amount].join(" ");

/** Idempotency keys of requests for a plan that got no answer, by the move that they asked for. */
const unansweredKeys = userRecord<Partial<Record<string, string>>>(AsyncStorageKey.UnansweredPlans);

export const readUnansweredKey = async (userId: string, move: Move) =>
  (await unansweredKeys.read(userId))?.[nameOf(move)];

/** Without a key, the move's request counts as answered. */
export const storeUnansweredKey = async (userId: string, move: Move, key: string | undefined) =>
  unansweredKeys.write(userId, { ...(await unansweredKeys.read(userId)), [nameOf(move)]: key });

/** Whether this phone has asked for such a move and got no answer. */
export const isUnanswered = async (move: Move) =>
  (await readUnansweredKey(signedInUserId(), move)) !== undefined;

/** The newest plan of this phone, as the backend created it. */
const newestPlan = userRecord<{ plan: TransferPlan; createdAt: number }>(
  AsyncStorageKey.NewestPlan,
);

export const rememberNewPlan = (userId: string, plan: TransferPlan) =>
  newestPlan.write(userId, { plan, createdAt: Date.now() });

/** The plan that a replica may not know yet. */
export async function readNewPlan(): Promise<TransferPlan | undefined> {
  const { plan, createdAt = 0 } = (await newestPlan.read(signedInUserId())) ?? {};
  return isNewRecord(createdAt) ? plan : undefined;
}

/** The ids of plans that were confirmed on this phone, newest first. */
const confirmedPlans = userRecord<string[]>(AsyncStorageKey.ConfirmedPlans);
const readConfirmed = async (userId: string) => (await confirmedPlans.read(userId)) ?? [];

/** Old plans have expired, so a few are enough. */
export const rememberConfirmed = async (userId: string, planId: string) =>
  confirmedPlans.write(userId, [planId, ...(await readConfirmed(userId))].slice(0, 20));

/** False for a plan that the user has confirmed on another phone. */
export const isConfirmedHere = async (planId: string) =>
  (await readConfirmed(signedInUserId())).includes(planId);

/** For which step this phone waits while another one may burn, since when, and when it last asked. */
export const awaitedBurn = userRecord<{
  state: string | undefined;
  since: number;
  lastAsked: number;
}>(AsyncStorageKey.AwaitedBurn);

/** The ids of plans whose claim has landed, newest first. */
const claimedPlans = userRecord<string[]>(AsyncStorageKey.ClaimedPlans);
const claimedKept = 20;
const enqueue = createQueue();

export const rememberClaimed = (userId: string, planId: string) =>
  enqueue(async () => {
    const others = ((await claimedPlans.read(userId)) ?? []).filter((id) => id !== planId);
    await claimedPlans.write(userId, [planId, ...others].slice(0, claimedKept));
  });

/** Whether a plan's claim is known to have landed. */
export async function isClaimed(userId: string, planId: string): Promise<boolean> {
  const place = (await claimedPlans.read(userId))?.indexOf(planId) ?? -1;
  if (place >= claimedKept / 2) {
    // Newer plans must not push out an expired one, which would ask for its claim again for ever.
    await rememberClaimed(userId, planId).catch((error: unknown) =>
      logger.error("Failed to keep a claimed plan", error),
    );
  }
  return place >= 0;
}

const dismissed = userStoredAtom<string | null>(AsyncStorageKey.DismissedPlanId, null);

/** The plan that the user has dismissed; undefined until it is loaded from storage. */
export const dismissedPlanIdAtom = atom(
  (get) => (get(dismissed.isLoadedAtom) ? get(dismissed.atom) : undefined),
  (_get, set, planId: string | null) => set(dismissed.atom, planId),
);

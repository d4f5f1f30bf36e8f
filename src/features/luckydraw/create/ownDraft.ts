import { isRefused } from "@/core/api/errors";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userRecord } from "@/core/userStorage";
import { i18n } from "@/i18n/i18n";
import { instantOf } from "../drawStatus";
import type { LuckyDrawGroup } from "../model";

const ABANDONED_AFTER_MS = 600_000;

/** The draft that this phone asked for last. While the backend hasn't answered, it is any but the one before. */
type OwnDraft = { id: string } | { askedAt: number; before: string | undefined };

const ownDrafts = userRecord<OwnDraft>(AsyncStorageKey.OwnLuckyDrawDraft);

const isRecent = (time: number) => Date.now() - time < ABANDONED_AFTER_MS;

/**
 * Whether a draft may be cancelled for a new one. The user's other phone may just be paying for it,
 * and the money would arrive in a cancelled draw.
 */
export async function isAbandoned(userId: string, { id, createdAt }: LuckyDrawGroup) {
  if (!isRecent(instantOf(createdAt))) return true;
  const own = await ownDrafts.read(userId);
  if (!own) return false;
  return "id" in own ? own.id === id : own.before !== id && isRecent(own.askedAt);
}

/** Creates a draft that this phone will know again, even if the reply is lost or the app is closed. */
export async function createOwnDraft<Draft extends { groupId: string }>(
  userId: string,
  before: LuckyDrawGroup | null,
  create: () => Promise<Draft>,
): Promise<Draft> {
  await ownDrafts.write(userId, { askedAt: Date.now(), before: before?.id });
  let draft: Draft;
  try {
    draft = await create();
  } catch (error) {
    if (isRefused(error)) await ownDrafts.remove(userId);
    throw error;
  }
  // The backend may answer with the draft that exists, for which the user's other phone may be paying.
  if (draft.groupId === before?.id) {
    await ownDrafts.remove(userId);
    throw new Error(i18n.t("createLuckyDraw.errors.draftInUse"));
  }
  await ownDrafts.write(userId, { id: draft.groupId });
  return draft;
}

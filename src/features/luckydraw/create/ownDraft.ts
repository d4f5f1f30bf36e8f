import { isRefused } from "@/core/api/errors";
import { correctedNow, isCertainlyOlder } from "@/core/clock";
import { isNewRecord } from "@/core/readAfterChanges";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userRecord } from "@/core/userStorage";
import { i18n } from "@/i18n/i18n";
import { instantOf } from "../drawStatus";
import type { LuckyDrawGroup } from "../model";
import { luckyDrawService } from "../service";
import { mayBeDraft } from "./nextAction";

/*
 * A reply of the backend may be some seconds old. Then it doesn't know a new draft yet, or calls a draw
 * a draft that is live or cancelled by now. What this phone has done itself stands against such replies.
 */

const ABANDONED_AFTER_MS = 600_000;
/** For a slow request, and for what a phone's clock may be wrong without being corrected. */
const NEAR_REQUEST_MS = 120_000;

/**
 * The draft that this phone asked for last. While the backend hasn't answered, it is the one that was
 * created about then, unless it was there before.
 */
type OwnDraft = { id: string } | { askedAt: number; before: string | undefined };

const ownDrafts = userRecord<OwnDraft>(AsyncStorageKey.OwnLuckyDrawDraft);

/** Ids of the drafts that this phone has made live or cancelled, the newest last. */
const formerDrafts = userRecord<string[]>(AsyncStorageKey.FormerLuckyDrawDrafts);

/** By the phone's own clock, which no correction learnt in between can move. */
const creationTimes = new Map<string, number>();

/** Whether a read may not know the draft yet. */
export const isNewDraft = (id: string) => isNewRecord(creationTimes.get(id) ?? -Infinity);

export async function rememberFormerDraft(userId: string, id: string) {
  creationTimes.delete(id);
  const others = ((await formerDrafts.read(userId)) ?? []).filter((other) => other !== id);
  await formerDrafts.write(userId, [...others, id].slice(-20));
}

/** The draft that the backend names, unless it is none any more. */
export async function currentDraft(userId: string, named: LuckyDrawGroup | null) {
  const former = await formerDrafts.read(userId);
  return named && mayBeDraft(named) && !former?.includes(named.id) ? named : undefined;
}

/**
 * The id of the draft that may be cancelled for a new one. The user's other phone may just be paying for
 * it, and the money would arrive in a cancelled draw.
 */
export async function abandonedDraft(userId: string, current: LuckyDrawGroup | undefined) {
  const own = await ownDrafts.read(userId);
  const ownId = own && "id" in own ? own.id : undefined;
  if (!current) return ownId && isNewDraft(ownId) ? ownId : undefined;
  if (current.id === ownId) return ownId;

  const createdAt = instantOf(current.createdAt);
  const isOwn =
    own &&
    "askedAt" in own &&
    own.before !== current.id &&
    Math.abs(createdAt - own.askedAt) < NEAR_REQUEST_MS;
  const isAbandoned = isOwn || (await isCertainlyOlder(createdAt, ABANDONED_AFTER_MS));
  return isAbandoned ? current.id : undefined;
}

/**
 * Whether there is a draft that only time frees. It may even be this phone's: the platform may resend a
 * request whose connection broke, and the second copy is refused because of the first one's draft. Nothing
 * tells that from another phone's draft of the same moment.
 */
async function isDraftInUse(userId: string) {
  const named = await luckyDrawService.getMyDraftGroup().catch(() => null);
  const current = await currentDraft(userId, named);
  return current !== undefined && !(await abandonedDraft(userId, current));
}

/** The user can only wait, so "Please try again" would mislead. */
export class DraftInUse extends Error {
  override name = "DraftInUse";

  constructor(cause?: unknown) {
    super(i18n.t("createLuckyDraw.errors.draftInUse"), { cause });
  }
}

/** Creates a draft that this phone will know again, even if the reply is lost or the app is closed. */
export async function createOwnDraft<Draft extends { groupId: string }>(
  userId: string,
  before: string | undefined,
  create: () => Promise<Draft>,
): Promise<Draft> {
  const last = await ownDrafts.read(userId);
  await ownDrafts.write(userId, { askedAt: correctedNow(), before });
  let draft: Draft;
  try {
    draft = await create();
  } catch (error) {
    if (!isRefused(error)) throw error;
    // The last one may be the reason for a refusal, and has to be known when a read names it.
    await (last ? ownDrafts.write(userId, last) : ownDrafts.remove(userId));
    throw (await isDraftInUse(userId)) ? new DraftInUse(error) : error;
  }
  // The backend may answer with the draft that exists, for which the user's other phone may be paying.
  if (draft.groupId === before) {
    await ownDrafts.remove(userId);
    throw new DraftInUse();
  }
  creationTimes.set(draft.groupId, Date.now());
  await ownDrafts.write(userId, { id: draft.groupId });
  return draft;
}

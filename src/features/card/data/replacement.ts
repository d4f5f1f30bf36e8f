import { ApiError, isRefused } from "@/core/api/errors";
import { sendOnce } from "@/core/api/sendOnce";
import { sleep } from "@/core/async";
import { CATCH_UP_MS } from "@/core/readAfterChanges";
import type { IssuedCard } from "./model";
import { cardOperationService } from "./service";

/** The new card was issued, but the old one could not be cancelled. */
const OLD_CARD_CANCEL_FAILED = "VEVOZAVO_REPLACE_OLD_CARD_CANCEL_FAILED";

export interface CardReplaceResult {
  newCard: IssuedCard | null;
  oldCardCancelFailed: boolean;
}

/**
 * The card whose last replacement got no clear answer. It may have been replaced since, which every
 * read tells once the replies have caught up.
 */
let unanswered: { cardId: string; caughtUp: Promise<void> } | undefined;

/**
 * The replacements that are under way or have succeeded, by the id of the old card. They outlast a
 * sign-out, since the same user may return before the answer.
 */
const replacements = new Map<string, Promise<CardReplaceResult>>();

/**
 * Replaces the card with the given id, once however often it is asked for: a second request would
 * cancel the new card and issue a third. Only after a failure is it sent again.
 */
export function executeCardReplace(oldCardId: string | undefined) {
  if (oldCardId === undefined) return replace(undefined);
  const known = replacements.get(oldCardId);
  if (known) return known;
  const replacement = replace(oldCardId);
  replacements.set(oldCardId, replacement);
  replacement.catch(() => replacements.delete(oldCardId));
  return replacement;
}

function replace(oldCardId: string | undefined) {
  async function check(): Promise<CardReplaceResult | null> {
    const card = await cardOperationService.getCard(true);
    // An old reply may still tell of a card that was replaced before this one.
    const isNew =
      card &&
      card.status !== "canceled" &&
      oldCardId !== undefined &&
      card.id !== oldCardId &&
      !replacements.has(card.id);
    return isNew ? { newCard: card, oldCardCancelFailed: false } : null;
  }

  async function send(): Promise<CardReplaceResult> {
    if (unanswered && unanswered.cardId === oldCardId) {
      const earlier = (await check()) ?? (await unanswered.caughtUp.then(check));
      if (earlier) return earlier;
    } else {
      // Another phone may have replaced the card. A read that fails must not keep a stolen one alive.
      const other = await check().catch(() => null);
      if (other) return other;
    }
    try {
      return { newCard: await cardOperationService.replaceCard(), oldCardCancelFailed: false };
    } catch (error) {
      if (!isRefused(error) && oldCardId !== undefined) {
        unanswered = { cardId: oldCardId, caughtUp: sleep(CATCH_UP_MS) };
      }
      if (!(error instanceof ApiError && error.errorCode === OLD_CARD_CANCEL_FAILED)) throw error;
      return { newCard: null, oldCardCancelFailed: true };
    }
  }

  return sendOnce({ send, check, catchUpMs: CATCH_UP_MS });
}

import { ApiError } from "@/core/api/errors";
import { sendOnce } from "@/core/api/sendOnce";
import type { IssuedCard } from "./model";
import { cardOperationService } from "./service";

/** The new card was issued, but the old one could not be cancelled. */
const OLD_CARD_CANCEL_FAILED = "VEVOZAVO_REPLACE_OLD_CARD_CANCEL_FAILED";

export interface CardReplaceResult {
  newCard: IssuedCard | null;
  oldCardCancelFailed: boolean;
}

/** Replaces the card with the given id. A second request would cancel the new card and issue a third. */
export const executeCardReplace = (oldCardId: string | undefined) =>
  sendOnce<CardReplaceResult>({
    async send() {
      try {
        return { newCard: await cardOperationService.replaceCard(), oldCardCancelFailed: false };
      } catch (error) {
        if (!(error instanceof ApiError && error.errorCode === OLD_CARD_CANCEL_FAILED)) throw error;
        return { newCard: null, oldCardCancelFailed: true };
      }
    },
    async check() {
      const card = await cardOperationService.getCard(true);
      const isNew = card && oldCardId !== undefined && card.id !== oldCardId;
      return isNew ? { newCard: card, oldCardCancelFailed: false } : null;
    },
  });

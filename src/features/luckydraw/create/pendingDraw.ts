import { logger } from "@/core/logger";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userRecord } from "@/core/userStorage";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { i18n } from "@/i18n/i18n";
import { joinTexts } from "@/i18n/joinTexts";
import type { ChainId } from "@/wallet/chains";
import { forgetPayment } from "@/wallet/payments/journal";
import type { LuckyDrawSuccessParams } from "../navigation";
import { rememberFormerDraft } from "./ownDraft";

/**
 * A draft whose vault is being funded. It is stored before the money leaves, because the shares exist
 * only on this device and the draw can't be activated without them.
 */
export interface PendingDraw {
  groupId: string;
  rewardAmounts: string[];
  /** The payment to the vault, in base units. */
  funding: { chainId: ChainId; vaultAddress: string; tokenAddress: string; amount: string };
  /** When it was about to be funded, in Unix time. */
  startedAt?: number | undefined;
  success: LuckyDrawSuccessParams;
  /** The fields of the "lucky_draw_created" event. */
  event: Record<string, string | number>;
  /** Since when the backend has only refused to activate it, although its funding was confirmed. */
  refusedAt?: number | undefined;
}

export const pendingDraws = userRecord<PendingDraw>(AsyncStorageKey.PendingLuckyDraw);

export const fundingOf = (groupId: string) => ({ flow: "lucky-draw", id: groupId });

/** Names the payment in notices. Its creator may have made other draws meanwhile. */
export const fundingLabelOf = ({ success }: PendingDraw) =>
  joinTexts([i18n.t("friends.luckyDraw"), formatUsdValueOrPlaceholder(success.totalPrizeUsd)]);

/** Forgets a draw that needs nothing more from this phone. What may still be a draft can be cancelled later. */
export async function forgetPendingDraw(
  userId: string,
  groupId: string,
  { mayBeDraft = false } = {},
) {
  try {
    if (!mayBeDraft) await rememberFormerDraft(userId, groupId);
    // The record goes first: left behind without its payment, it would read as a draw that was never funded.
    await pendingDraws.remove(userId);
    await forgetPayment({ ...fundingOf(groupId), userId });
  } catch (error) {
    // The next start of the app tries again.
    logger.error("Failed to forget a pending lucky draw", error);
  }
}

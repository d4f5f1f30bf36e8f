import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/userStorage";
import { i18n } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { findPayment, onJournalChange } from "@/wallet/payments/journal";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import {
  BLOCK_SYNC_MS,
  closeDraw,
  DrawCancelled,
  inTurn,
  resumePendingDraw,
  type DrawRequests,
  type Run,
} from "./finishing";
import { fundingOf, pendingDraws } from "./pendingDraw";

/** Resolves to whether another attempt may help. An open payment is waited for instead. */
const finishOnce = (userId: string, requests: DrawRequests) =>
  inTurn(async () => {
    if (userId !== signedInUserId()) return false;
    const run: Run = { creator: requests, userId, step: "activateGroup", event: {} };
    try {
      const draw = await resumePendingDraw(run);
      if (draw) await closeDraw(run, draw);
      return false;
    } catch (error) {
      logger.warn("Failed to finish a lucky draw", error);
      const isCancelled = error instanceof DrawCancelled;
      if (isCancelled) toast.info(i18n.t("friends.luckyDraw"), error.message);
      return !isCancelled && !(error instanceof OutcomeUnknown);
    }
  });

/**
 * Finishes the draw that the user has paid for if its form couldn't, for instance because the app was
 * closed. Runs until the returned function is called.
 */
export function finishPaidDraws(userId: string, requests: DrawRequests, retryDelay = 30_000) {
  let isStopped = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function finish() {
    const isWorthAnother = await finishOnce(userId, requests).catch(() => true);
    if (isWorthAnother) finishIn(retryDelay);
  }

  function finishIn(delay: number) {
    clearTimeout(timer);
    if (!isStopped) timer = setTimeout(() => void finish(), delay);
  }

  async function finishOnceLanded() {
    const draw = await pendingDraws.read(userId);
    const funding = draw && (await findPayment({ ...fundingOf(draw.groupId), userId }));
    if (funding?.result) finishIn(BLOCK_SYNC_MS);
  }

  const unsubscribe = onJournalChange(() => void finishOnceLanded().catch(() => {}));
  void finish();
  return () => {
    isStopped = true;
    unsubscribe();
    clearTimeout(timer);
  };
}

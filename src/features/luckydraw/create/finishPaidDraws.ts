import type { Address } from "viem";
import { confirmedNow } from "@/core/clock";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/session/tokenManager";
import { i18n } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { getChainIdFromBackendName, isSolanaChainId } from "@/wallet/chains";
import { readEvmTokenBalance } from "@/wallet/evm/reads";
import { findPayment, onJournalChange } from "@/wallet/payments/journal";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { readSplTokenBalance } from "@/wallet/solana/reads";
import { instantOf } from "../drawStatus";
import type { LuckyDrawGroup } from "../model";
import { luckyDrawService } from "../service";
import { closeDraw } from "./closeDraw";
import {
  BLOCK_SYNC_MS,
  cancelDraft,
  checkUser,
  DrawCancelled,
  inTurn,
  resumePendingDraw,
  type DrawRequests,
  type Run,
} from "./finishing";
import { currentDraft } from "./ownDraft";
import { fundingOf, pendingDraws } from "./pendingDraw";

/** By then the phone that has paid for a draft has finished it, if it still can. */
const LEFT_BEHIND_AFTER_MS = 3_600_000;

function readVault({ chainType, tokenAddress, vaultAccountAddress }: LuckyDrawGroup) {
  const chainId = getChainIdFromBackendName(chainType);
  if (!chainId || !tokenAddress || !vaultAccountAddress) return 0n;
  return isSolanaChainId(chainId)
    ? readSplTokenBalance(tokenAddress, vaultAccountAddress, chainId).then(({ balance }) => balance)
    : readEvmTokenBalance(tokenAddress as Address, vaultAccountAddress as Address);
}

/** The draft that was last found left behind. */
let lastFound: string | undefined;

/**
 * Returns what the user has paid into a draft from a phone or an installation that is gone. An empty vault
 * is left alone, because the other phone may still be about to pay.
 */
async function returnMoneyLeftBehind(run: Run) {
  const draft = await currentDraft(run.userId, await luckyDrawService.getMyDraftGroup());
  if (!draft) return;
  const now = await confirmedNow();
  if (now === undefined) throw new Error("The age of a draft is unknown");
  const isLeftBehind = now - instantOf(draft.createdAt) > LEFT_BEHIND_AFTER_MS;
  if (!isLeftBehind || (await readVault(draft)) === 0n) return;
  if (lastFound !== draft.id) {
    lastFound = draft.id;
    // The other phone may be back and have made it live, which an old reply doesn't know. The next attempt will.
    throw new Error("A paid draft without a record waits for a second look");
  }
  checkUser(run);
  await cancelDraft(run, draft.id);
  throw new DrawCancelled();
}

/** Resolves to whether another attempt may help. An open payment is waited for instead. */
const finishOnce = (userId: string, requests: DrawRequests, isStart: boolean) =>
  inTurn(async () => {
    if (userId !== signedInUserId()) return false;
    const run: Run = { creator: requests, userId, step: "activateGroup", event: {} };
    try {
      const draw = await resumePendingDraw(run);
      if (draw) await closeDraw(run, draw);
      else if (isStart) await returnMoneyLeftBehind(run);
      return false;
    } catch (error) {
      logger.warn("Failed to finish a lucky draw", error);
      const isCancelled = error instanceof DrawCancelled;
      if (isCancelled && userId === signedInUserId()) {
        toast.info(i18n.t("friends.luckyDraw"), error.message);
      }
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

  async function finish(isStart = false) {
    const isWorthAnother = await finishOnce(userId, requests, isStart).catch(() => true);
    if (isWorthAnother) finishIn(retryDelay, isStart);
  }

  function finishIn(delay: number, isStart = false) {
    clearTimeout(timer);
    if (!isStopped) timer = setTimeout(() => void finish(isStart), delay);
  }

  async function finishOnceLanded() {
    const draw = await pendingDraws.read(userId);
    const funding = draw && (await findPayment({ ...fundingOf(draw.groupId), userId }));
    if (funding?.result) finishIn(BLOCK_SYNC_MS);
  }

  const unsubscribe = onJournalChange(() => void finishOnceLanded().catch(() => {}));
  void finish(true);
  return () => {
    isStopped = true;
    unsubscribe();
    clearTimeout(timer);
  };
}

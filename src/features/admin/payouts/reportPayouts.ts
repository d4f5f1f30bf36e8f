import { createQueue } from "@/core/async";
import { logger } from "@/core/logger";
import { getBackendChainName } from "@/wallet/chains";
import { forgetPayment, onJournalChange } from "@/wallet/payments/journal";
import type { PayoutCompletion } from "../creators/model";
import {
  PAYOUT_FLOW,
  readOpenPayouts,
  removePayout,
  transferOutcome,
  type OpenPayout,
} from "./openPayouts";
import { getPayoutChainId } from "./rules";

export type ConfirmPayout = (request: {
  payoutId: string;
  payload: PayoutCompletion;
}) => Promise<unknown>;

/** A run and the follower below may come to the same payout at the same time. */
const inTurn = createQueue();

/**
 * Tells the backend of a payout whose transfer has landed, which closes it. Resolves to false while
 * the transfer has not landed. The backend accepts the same transfer again, so a lost reply is
 * followed by another attempt.
 */
export const reportPayout = ({ payoutId }: OpenPayout, confirm: ConfirmPayout): Promise<boolean> =>
  inTurn(async () => {
    const open = (await readOpenPayouts()).find((payout) => payout.payoutId === payoutId);
    if (!open) return true;
    const outcome = await transferOutcome(open);
    if (outcome?.status !== "confirmed") return false;

    const { id, payerId: userId, token } = open.transfer!;
    const chainType = getBackendChainName(getPayoutChainId())!;
    const payload = { txHash: outcome.hash, chainType, tokenAddress: token.address };
    await confirm({ payoutId, payload });

    // The record goes first: left behind without its payment, it would read as unpaid.
    await removePayout(open);
    const isShared = (await readOpenPayouts()).some(({ transfer }) => transfer?.id === id);
    if (!isShared) await forgetPayment({ flow: PAYOUT_FLOW, id, userId });
    return true;
  });

/**
 * Reports the administrator's payouts that have landed without the backend being told, also those from
 * before a restart: until it knows, a colleague would pay the creator again. Runs until the returned
 * function is called.
 */
export function reportLandedPayouts(userId: string, confirm: ConfirmPayout) {
  let isStopped = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let retryDelay = 30_000;

  async function scan() {
    clearTimeout(timer);
    const payouts = await readOpenPayouts().catch(() => []);
    for (const payout of payouts) {
      if (isStopped) return;
      if (payout.transfer?.payerId === userId)
        await reportPayout(payout, confirm).catch(retryLater);
    }
  }

  function retryLater(error: unknown) {
    logger.warn("Failed to report a payout", error);
    clearTimeout(timer);
    if (!isStopped) timer = setTimeout(() => void scan(), retryDelay);
    retryDelay *= 2;
  }

  const unsubscribe = onJournalChange(() => void scan());
  void scan();
  return () => {
    isStopped = true;
    unsubscribe();
    clearTimeout(timer);
  };
}

import { isRefused } from "@/core/api/errors";
import { createKeyedQueue } from "@/core/async";
import { logger } from "@/core/logger";
import {
  findPayment,
  forgetPayment,
  onJournalChange,
  signedInUser,
  startedPayments,
  type StartedPayment,
} from "@/wallet/payments/journal";
import { onramperService } from "../intents/service";

const log = logger.child({ module: "offrampPayout" });

/** A payout's id in the journal is the id of its sale. */
export const flow = "offramp";

/** Serialises the work on one sale, so that its journal entry can't vanish between a check and a payment. */
export const enqueueForSale = createKeyedQueue();

/** Tells the backend of a transfer that has landed. Until it knows, the journal prevents a second one. */
async function recordTransfer(id: string, hash: string) {
  log.info("Offramp transfer completed", { hash });
  const details = { transactionSent: true, transactionHash: hash, paymentCheck: false };
  try {
    await onramperService.patchOfframpDetails(id, details);
  } catch (error) {
    log.error("Failed to record the offramp transfer", { error, partnerContext: id });
    return isRefused(error) ? "refused" : "failed";
  }
  // An entry that stays behind does no harm.
  await forgetPayment({ flow, id }).catch((error: unknown) =>
    log.warn("Failed to clear the payout from the journal", { error }),
  );
  return "recorded";
}

const hashOf = (payment: StartedPayment | undefined) =>
  payment?.flow === flow && payment.result && "hash" in payment.result
    ? payment.result.hash
    : undefined;

/**
 * Tells the backend of every payout that lands, also of those from before a restart. Runs until the returned function is called.
 */
export function recordLandedPayouts(userId: string, onRecorded: () => void, retryDelay = 10_000) {
  let isStopped = false;
  /** Each sale is taken up once; a refused one waits for the next start of the app. */
  const taken = new Set<string>();
  const timers = new Map<string, ReturnType<typeof setTimeout>>();

  async function record(id: string) {
    const result = await enqueueForSale(id, async () => {
      const hash = hashOf(await findPayment({ userId, flow, id }));
      if (!hash || isStopped || signedInUser() !== userId) return undefined;
      return recordTransfer(id, hash);
    }).catch(() => "failed");
    if (isStopped) return;
    if (result === "recorded") onRecorded();
    if (result === "failed") timers.set(id, setTimeout(record, retryDelay, id));
  }

  async function scan() {
    for (const payment of await startedPayments(userId).catch(() => [])) {
      if (!hashOf(payment) || taken.has(payment.id)) continue;
      taken.add(payment.id);
      void record(payment.id);
    }
  }

  const unsubscribe = onJournalChange(() => void scan());
  void scan();
  return () => {
    isStopped = true;
    unsubscribe();
    for (const timer of timers.values()) clearTimeout(timer);
  };
}

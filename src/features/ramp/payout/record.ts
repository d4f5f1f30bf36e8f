import { createKeyedQueue } from "@/core/async";
import { logger } from "@/core/logger";
import { forgetPayment, signedInUser } from "@/wallet/payments/journal";
import { reportLandedPayments } from "@/wallet/payments/reportLanded";
import { onramperService } from "../intents/service";

const log = logger.child({ module: "offrampPayout" });

/** A payout's id in the journal is the id of its sale. */
export const flow = "offramp";

/** Serialises the work on one sale, so that its journal entry can't vanish between a check and a payment. */
export const enqueueForSale = createKeyedQueue();

/**
 * Tells the backend of every payout that lands. Until it knows, the journal prevents a second one.
 * Runs until the returned function is called.
 */
export const recordLandedPayouts = (userId: string, onRecorded: () => void, retryDelay?: number) =>
  reportLandedPayments({ userId, flow, retryDelay }, ({ id }, transactionHash) =>
    enqueueForSale(id, async () => {
      if (signedInUser() !== userId) return;
      const details = { transactionSent: true, transactionHash, paymentCheck: false };
      await onramperService.patchOfframpDetails(id, details);
      onRecorded();
      // An entry that stays behind does no harm.
      await forgetPayment({ flow, id }).catch((error: unknown) =>
        log.warn("Failed to clear the payout from the journal", { error }),
      );
    }),
  );

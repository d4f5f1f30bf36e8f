import { createKeyedQueue } from "@/core/async";
import { signedInUserId } from "@/core/session/tokenManager";
import { reportLandedPayments } from "@/wallet/payments/reportLanded";
import { onramperService } from "../intents/service";

/** A payment's id in the journal is the id of its sale. */
export const flow = "offramp";

/** Serialises the work on one sale, so that a second payment finds what the first has done. */
export const enqueueForSale = createKeyedQueue();

/** Tells the backend of every sale whose payment lands. Runs until the returned function is called. */
export const reportLandedSales = (userId: string, onReported: () => void, retryDelay?: number) =>
  reportLandedPayments({ userId, flow, retryDelay }, ({ id }, transactionHash) =>
    enqueueForSale(id, async () => {
      if (signedInUserId() !== userId) throw new Error("The seller has signed out");
      const details = { transactionSent: true, transactionHash, paymentCheck: false };
      await onramperService.patchOfframpDetails(id, details);
      onReported();
    }),
  );

import { createKeyedQueue } from "@/core/async";

/**
 * Runs the payments of one address one after another. In parallel, two first payments on Base would
 * both try to install the smart account, and two equal ones on Solana would be the same transaction.
 */
export const enqueuePayment = createKeyedQueue();

import { createQueue } from "@/core/async";

const queues = new Map<string, ReturnType<typeof createQueue>>();

/**
 * Payments of one address leave one after another, whichever screens they come from. At once, two on Base
 * would take the same nonce, and two equal ones on Solana would be one and the same transaction.
 */
export function inTurn<Result>(address: string, pay: () => Promise<Result>): Promise<Result> {
  const queue = queues.get(address) ?? createQueue();
  queues.set(address, queue);
  return queue(pay);
}

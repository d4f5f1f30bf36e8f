import { createQueue } from "@/core/async";

const queues = new Map<string, ReturnType<typeof createQueue>>();

/**
 * Runs the payments of one address one after another. In parallel, two first payments on Base would
 * both try to install the smart account, and two equal ones on Solana would be the same transaction.
 */
export function enqueuePayment<Result>(
  address: string,
  pay: () => Promise<Result>,
): Promise<Result> {
  const queue = queues.get(address) ?? createQueue();
  queues.set(address, queue);
  return queue(pay);
}

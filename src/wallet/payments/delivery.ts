import { isConnectionLost } from "@/core/api/errors";
import { sleep } from "@/core/async";
import { PaymentFailed, type ChainResult } from "./outcomes";

const pollInterval = 500;
/** After more than three failed reads in a row. Phones must not wear down a chain that can hardly answer. */
const outageInterval = 2000;

/** How long a sender keeps resending a payment that nobody acknowledges, in milliseconds. */
export const deliveryTimeout = 30_000;
/** How long a sender waits for the result. A Solana blockhash expires well within this time. */
export const confirmationTimeout = 120_000;

/**
 * How long a phone that has slept may need until its network is back, in milliseconds. A request on a dead
 * connection alone takes 15 seconds to fail.
 */
const wakingTime = 20_000;

/**
 * In milliseconds: how long a user's consent counts while nothing has arrived. Payments that wait for one
 * another on a bad network may need some minutes.
 */
export const leavesWithin = 5 * 60_000;

interface Delivery {
  send: () => Promise<unknown>;
  /** Resolves to undefined while the payment may still land. */
  readResult: () => Promise<ChainResult | undefined>;
  /** Whether an error from `send` proves that the payment was not taken. */
  isRejection: (error: unknown) => boolean;
  /** Throws if the payment may no longer leave. It is asked again after a sleep, which may have changed that. */
  beforeLeaving?: (() => Promise<void>) | undefined;
}

/**
 * Sends a signed payment and returns whether it was acknowledged. When no answer comes, the same
 * bytes are sent again, which is safe because a chain executes them only once.
 */
export async function deliver({
  send,
  readResult,
  isRejection,
  beforeLeaving,
}: Delivery): Promise<boolean> {
  const deadline = Date.now() + deliveryTimeout;
  for (let isFirst = true; ; isFirst = false) {
    // Looked at before the try, because a phone that falls asleep can draw it out for minutes.
    const isLast = Date.now() >= deadline;
    try {
      await send();
      return true;
    } catch (error) {
      // A rejection of a later attempt may only mean that the first one has landed.
      if (isFirst && isRejection(error)) throw new PaymentFailed(error);
    }
    if (await readResult().catch(() => undefined)) return true;
    if (isLast) return false;
    // On Android the pause lasts until the user is back, perhaps for hours.
    await sleep(pollInterval);
    if (Date.now() < deadline) continue;
    if (!(await isAnswered(beforeLeaving)) || Date.now() >= deadline + leavesWithin) return false;
  }
}

/** Whether `ask` resolves. It is repeated only while it gets no answer. */
async function isAnswered(ask: (() => Promise<void>) | undefined): Promise<boolean> {
  const deadline = Date.now() + wakingTime;
  for (;;) {
    try {
      await ask?.();
      return true;
    } catch (error) {
      if (!isConnectionLost(error) || Date.now() >= deadline) return false;
    }
    await sleep(pollInterval);
  }
}

/** Polls until `read` gives a value; undefined after the timeout. Failed reads are repeated. */
export async function pollUntilKnown<Value>(
  read: () => Promise<Value | undefined>,
  timeout = confirmationTimeout,
): Promise<Value | undefined> {
  const deadline = Date.now() + timeout;
  let failures = 0;
  for (;;) {
    let value: Value | undefined;
    try {
      value = await read();
      failures = 0;
    } catch {
      failures += 1;
    }
    if (value !== undefined || Date.now() >= deadline) return value;
    await sleep(failures > 3 ? outageInterval : pollInterval);
  }
}

import { sleep } from "@/core/async";
import { PaymentFailed } from "./outcomes";

/** How a payment ended: in a transaction, or in a failure for the reason given. */
export type End = { hash: string } | { reason: string };

/** Asks the chain; undefined while the payment may still land. */
export type Look = () => Promise<End | undefined>;

const pause = 500;

/**
 * Hands a signed payment to its chain. Without an answer it may have arrived all the same, so it goes
 * out again unchanged: the chain takes one and the same payment only once. Gives whether it was taken.
 */
export async function deliver(
  {
    send,
    look,
    isRefusal,
  }: { send: () => Promise<unknown>; look: Look; isRefusal: (error: unknown) => boolean },
  patience: number,
): Promise<boolean> {
  const until = Date.now() + patience;
  for (let first = true; ; first = false) {
    try {
      await send();
      return true;
    } catch (error) {
      // A later refusal may only mean that the first attempt has landed.
      if (first && isRefusal(error)) throw new PaymentFailed(error);
    }
    if (await look().catch(() => undefined)) return true;
    if (Date.now() >= until) return false;
    await sleep(pause);
  }
}

/** Asks until there is an answer, or the time is up. A question that fails is asked again. */
export async function follow<Answer>(
  ask: () => Promise<Answer | undefined>,
  patience: number,
): Promise<Answer | undefined> {
  const until = Date.now() + patience;
  for (;;) {
    const answer = await ask().catch(() => undefined);
    if (answer !== undefined || Date.now() >= until) return answer;
    await sleep(pause);
  }
}

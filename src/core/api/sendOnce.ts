import { sleep } from "../async";
import { isRefused, rawMessageOf } from "./errors";

const recheckDelay = 1000;
/** A reply to a read may be some seconds older than the request. */
const catchUpDelay = 3000;

/** The request got no clear answer and the check failed too, so it may or may not have taken effect. */
export class UnconfirmedRequest extends Error {
  override name = "UnconfirmedRequest";

  constructor(cause: unknown) {
    super(rawMessageOf(cause, ""), { cause });
  }
}

interface SendOnceOptions<Result> {
  send: () => Promise<Result>;
  /** Reads whether the request took effect: the result if it did, null or undefined if not. */
  check: () => Promise<Result | null | undefined>;
  /** Also checks after a refusal, for requests that are refused when an earlier attempt succeeded. */
  checkAfterRefusal?: boolean;
  /**
   * For requests whose repetition does harm: a check that finds nothing is followed by another after
   * this time instead of three seconds, also if it was itself the repeat of a failed one.
   */
  catchUpMs?: number;
}

/**
 * Sends a request that must not be repeated, such as a claim or a card replacement. A lost reply or
 * a 5xx does not prove that nothing happened, so a read decides before the user sees a failure.
 */
export async function sendOnce<Result>({
  send,
  check,
  checkAfterRefusal = false,
  catchUpMs,
}: SendOnceOptions<Result>): Promise<Result> {
  try {
    return await send();
  } catch (error) {
    const refused = isRefused(error);
    if (refused && !checkAfterRefusal) throw error;

    const checkAfter = (delay: number) => sleep(delay).then(check);
    const repeat = () => checkAfter(recheckDelay);
    const catchUp = (found: Result | null | undefined) =>
      found ?? (refused ? found : checkAfter(catchUpMs ?? catchUpDelay).catch(repeat));
    const checked = catchUpMs ? check().catch(repeat).then(catchUp) : check().then(catchUp, repeat);
    const result = await checked.catch(() => {
      throw refused ? error : new UnconfirmedRequest(error);
    });
    if (result === null || result === undefined) throw error;
    return result;
  }
}

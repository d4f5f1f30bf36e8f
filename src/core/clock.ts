import { abortAfter } from "./async";
import { TURNKEY_API_URL } from "./constants";

const minute = 60_000;

/** What must be added to the phone's time. */
let correction = 0;

/**
 * The time in milliseconds since 1970, right also on a phone whose clock is wrong. For what is signed,
 * and for the age of payments and drafts; all else goes by the phone's clock.
 */
export const correctedNow = (): number => Date.now() + correction;

/**
 * `correctedNow` after asking the key service for the time. Undefined without an answer: then nothing
 * may be given up, forgotten or cancelled for its age yet.
 */
export async function confirmedNow(): Promise<number | undefined> {
  try {
    // Without a signature the key service refuses this, and its refusal tells the time as well. So it
    // needs no session and none of the large packages that sign.
    const { headers } = await abortAfter(10_000, (signal) =>
      postToKeyService(`${TURNKEY_API_URL}/public/v1/query/whoami`, { body: "{}", signal }),
    );
    return headers.has("date") ? correctedNow() : undefined;
  } catch {
    return undefined;
  }
}

/** Whether something is certainly older than `age` milliseconds. It asks only if it seems to be. */
export async function isCertainlyOlder(startedAt: number, age: number): Promise<boolean> {
  if (correctedNow() - startedAt <= age) return false;
  const now = await confirmedNow();
  return now !== undefined && now - startedAt > age;
}

/** Every reply, also a refusal, tells the time. One to a GET wouldn't do, because a cache may answer it. */
export async function postToKeyService(
  url: string,
  init: Omit<RequestInit, "method">,
): Promise<Response> {
  const sentAt = Date.now();
  const response = await fetch(url, { ...init, method: "POST" });
  const time = Date.parse(response.headers.get("date") ?? "");
  if (!Number.isNaN(time)) correction = correctionFor(time, sentAt, Date.now());
  return response;
}

/**
 * A phone may sleep between sending and reading, or its clock may be set, so only the least correction is
 * certain.
 */
function correctionFor(time: number, ...phoneTimes: [sentAt: number, readAt: number]) {
  const nearest = Math.min(Math.max(time, Math.min(...phoneTimes)), Math.max(...phoneTimes));
  return Math.abs(time - nearest) > minute ? time - nearest : 0;
}

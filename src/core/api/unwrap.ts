import type { ApiEnvelope } from "./endpoints";
import type { ApiResult } from "./restClient";

/** Gives the body of a successful reply and throws the error of a failed one, as the backend put it. */
export function unwrap<Body>(result: ApiResult<Body>): Body {
  if (result.response.ok) return result.data as Body;
  // Screens read the backend's `code` and `message` from what was thrown, so it stays as it came.
  // eslint-disable-next-line @typescript-eslint/only-throw-error
  throw result.error;
}

/** Gives the payload in a successful reply's envelope; a reply without one fails with the message. */
export function unwrapData<Data>(
  result: ApiResult<ApiEnvelope<Data> | undefined>,
  missing: string,
): Data {
  const data = unwrap(result)?.data;
  if (data === undefined || data === null) throw new Error(missing);
  return data;
}

/** The payload of a cached reply, for `select: (reply) => payloadOf(reply)`. */
export const payloadOf = <Data>(reply: ApiEnvelope<Data> | null): Data | undefined =>
  reply?.data ?? undefined;

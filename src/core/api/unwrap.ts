import type { ZodType } from "zod";
import { logger } from "../logger";
import type { ApiEnvelope } from "./endpoints";
import { ApiError, InvalidReply, isRefusalStatus } from "./errors";
import type { ApiResult } from "./restClient";

type EnvelopeResult<Data> = ApiResult<ApiEnvelope<Data> | undefined>;

/**
 * The message of what is thrown. `failed` is for a failed reply without a message of its own,
 * `missing` for a successful one without a usable payload. A string serves for both.
 */
type Message = string | { failed?: string; missing: string };

/** Returns the body of a successful reply, or throws an `ApiError`. */
export function unwrap<Body>(result: ApiResult<Body>, failed?: string): Body {
  if (result.error === undefined) return result.data;
  throw new ApiError(result.response.status, result.error, failed);
}

/**
 * Returns the payload of a successful reply, or throws an `ApiError` or an `InvalidReply`.
 *
 * Pass a schema when the payload holds an amount, an address or a payment's status. The schema only
 * checks: the payload is returned as it came, so it needs to name only the fields that matter.
 */
export function unwrapData<Data>(
  result: EnvelopeResult<Data>,
  message: Message,
  schema?: ZodType,
): Data {
  const { failed, missing } =
    typeof message === "string" ? { failed: message, missing: message } : message;
  const { success, data } = unwrap(result, failed) ?? {};
  if (success === false || data === undefined || data === null) throw new InvalidReply(missing);

  const issues = schema?.safeParse(data).error?.issues;
  if (issues) {
    // Only the field names are logged, because the values may be personal.
    logger.error("Malformed reply", { missing, fields: issues.map(({ path }) => path.join(".")) });
    throw new InvalidReply(missing);
  }
  return data;
}

/**
 * Whether the backend says that the record does not exist. A gateway's 404 page does not count, and
 * the `status` in the body of a server error may be that of another service.
 */
export const isNotFound = ({ error, response }: ApiResult<unknown>) =>
  typeof error === "object" &&
  ((error.code ?? response.status) === 404 ||
    (error.status === 404 && isRefusalStatus(response.status)));

/** Like `unwrapData`, but a 404 or a successful reply without a payload means "no record". */
export function unwrapOrNull<Data>(
  result: EnvelopeResult<Data>,
  message: Message,
  schema?: ZodType,
): Data | null {
  const isEmpty = result.data?.success !== false && (result.data?.data ?? null) === null;
  if (isNotFound(result) || (result.response.ok && isEmpty)) return null;
  return unwrapData(result, message, schema);
}

/** Null for a successful reply without a payload. Unlike in `unwrapOrNull`, a 404 is an error. */
export function unwrapOptional<Data>(
  result: EnvelopeResult<Data>,
  message: string,
  schema?: ZodType,
): Data | null {
  unwrap(result, message);
  return unwrapOrNull(result, message, schema);
}

/** The payload of a cached reply, for `select: (reply) => payloadOf(reply)`. */
export const payloadOf = <Data>(reply: ApiEnvelope<Data> | null): Data | undefined =>
  reply?.data ?? undefined;

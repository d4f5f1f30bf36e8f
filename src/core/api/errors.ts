import { COMMON_EVENTS, emitter } from "../events";
import { logger } from "../logger";

/** The body of a failed reply. A gateway in front of the backend may leave out any of it. */
export interface ApiErrorBody {
  /** The HTTP status again; 404 means that the record does not exist. */
  code?: number;
  message?: string;
  /** A machine-readable name of the error, for callers that handle specific cases. */
  errorCode?: string;
  details?: unknown;
  /** The HTTP status once more, from parts of the backend that leave out `code`. */
  status?: number | "maintenance";
}

/** A failed reply's body: plain text when it is not JSON, such as a gateway's error page. */
export type ApiFailure = ApiErrorBody | string;

const genericMessage = (status: number) => `Request failed with status ${status}`;

/** A reply whose status is not 2xx. */
export class ApiError extends Error {
  override name = "ApiError";
  readonly status: number;
  readonly body: ApiFailure;
  /** The body's `code`, or the HTTP status when the body has none. */
  readonly code: number;
  readonly errorCode: string | undefined;
  readonly details: unknown;

  constructor(status: number, body: ApiFailure, fallback = genericMessage(status)) {
    super(rawMessageOf(body, fallback));
    const fields = typeof body === "string" ? {} : body;
    this.status = status;
    this.body = body;
    this.code = fields.code ?? status;
    this.errorCode = fields.errorCode;
    this.details = fields.details;
  }
}

/** A 2xx reply whose payload is missing or malformed. The request itself may have taken effect. */
export class InvalidReply extends Error {
  override name = "InvalidReply";
}

/** A failure's message, or the fallback when it has none or only the generic one. */
export function rawMessageOf(failure: unknown, fallback: string): string {
  if (failure instanceof ApiError && failure.message === genericMessage(failure.status))
    return fallback;
  const message = (failure as { message?: unknown } | null | undefined)?.message;
  return typeof message === "string" && message ? message : fallback;
}

/** The HTTP status of a failure. Our client and the libraries keep it in different fields. */
export function failureStatus(failure: unknown): number | undefined {
  const { response, status, code } = (failure ?? {}) as {
    response?: { status?: unknown };
    status?: unknown;
    code?: unknown;
  };
  const found = response?.status ?? status ?? code;
  return typeof found === "number" ? found : undefined;
}

/** Whether a status rejects the request itself. 408 and 429 only ask for another attempt. */
export const isRefusalStatus = (status: number | undefined) =>
  status !== undefined && status >= 400 && status < 500 && status !== 408 && status !== 429;

/** Whether the server clearly rejected the request. After any other failure it may have taken effect. */
export const isRefused = (failure: unknown) => isRefusalStatus(failureStatus(failure));

/** What `fetch` throws on each platform when a request gets no answer, and our own time limit. */
const connectionLost =
  /failed to fetch$|fetch failed|network request failed|load failed|aborted|^request timeout$/im;

/** Whether a request got no answer at all. */
export const isConnectionLost = (failure: unknown) =>
  connectionLost.test(rawMessageOf(failure, ""));

/** A failed read that no further attempt can change, because the record can't exist, for instance. */
export class Answer extends Error {
  override name = "Answer";
}

/**
 * Whether a read failed for good. A gateway's error page and a 401, after which the token is renewed,
 * say nothing about the record, and the errors of chains often have no status.
 */
export const isAnswer = (failure: unknown) =>
  failure instanceof Answer ||
  (failure instanceof ApiError &&
    typeof failure.body === "object" &&
    failure.code !== 401 &&
    isRefusalStatus(failure.code));

export interface ApiErrorInfo {
  type: "AUTH_ERROR" | "PERMISSION_ERROR" | "NOT_FOUND" | "INTERNAL_SERVER_ERROR" | "UNKNOWN_ERROR";
  message: string;
  shouldRedirectToLogin: boolean;
}

/** On these paths a 401 rejects the code or token in the request. It does not mean that the session ended. */
const pathsWithOwn401 = [
  "/v1/auth/login/logout",
  "/v2/auth/login/authenticate",
  "/v1/auth/login/refresh",
];

/** Classifies a failed reply, and emits an app-wide event for a 401 or a 500. */
export function handleApiError(
  reply: Pick<Response, "status" | "statusText">,
  { method, path }: { url: string; method: string; path: string },
): ApiErrorInfo {
  logger.info(`API Error ${method} ${path}:`);
  const info = (type: ApiErrorInfo["type"], message: string) => ({
    type,
    message,
    shouldRedirectToLogin: false,
  });
  switch (reply.status) {
    case 401:
      if (!pathsWithOwn401.includes(path)) emitter.emit(COMMON_EVENTS.AuthError);
      return info("AUTH_ERROR", "Authentication failed, please try again later");
    case 403:
      return info("PERMISSION_ERROR", "Permission denied");
    case 404:
      return info("NOT_FOUND", reply.statusText || "Not found");
    case 500:
      emitter.emit(COMMON_EVENTS.ServerError);
      return info("INTERNAL_SERVER_ERROR", "Internal server error");
    default:
      return info("UNKNOWN_ERROR", reply.statusText || "Unknown error");
  }
}

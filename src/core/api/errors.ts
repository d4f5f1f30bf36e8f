import { COMMON_EVENTS, emitter } from "../events";
import { logger } from "../logger";

/** The body of a failed reply. A gateway in front of the backend may leave out any of it. */
export interface ApiErrorBody {
  /** The HTTP status again; 404 stands for the absence of the record asked for. */
  code?: number;
  message?: string;
  /** Names a case that a caller may handle specially. */
  errorCode?: string;
  details?: unknown;
  status?: "maintenance";
}

/** A failed reply's body: text when it is no JSON, as the page of a gateway. */
export type ApiFailure = ApiErrorBody | string;

/** The words of the backend for a failure, or of an `Error`; the fallback when there are none. */
export function errorMessage(failure: unknown, fallback: string): string {
  const message = (failure as { message?: unknown } | null | undefined)?.message;
  return typeof message === "string" && message ? message : fallback;
}

/** The HTTP status that a failure tells, wherever it carries it. */
export function failureStatus(failure: unknown): number | undefined {
  const { response, status, code } = (failure ?? {}) as {
    response?: { status?: unknown };
    status?: unknown;
    code?: unknown;
  };
  const told = response?.status ?? status ?? code;
  return typeof told === "number" ? told : undefined;
}

/** Whether a status is a no to the request itself: 408 and 429 only ask for another attempt. */
export const isRefusal = (status: number | undefined) =>
  status !== undefined && status >= 400 && status < 500 && status !== 408 && status !== 429;

export interface ApiErrorInfo {
  type: "AUTH_ERROR" | "PERMISSION_ERROR" | "NOT_FOUND" | "INTERNAL_SERVER_ERROR" | "UNKNOWN_ERROR";
  message: string;
  shouldRedirectToLogin: boolean;
}

/** A 401 of these says something about what was sent to them, not about the session. */
const ownRefusals = [
  "/v1/auth/login/logout",
  "/v2/auth/login/authenticate",
  "/v1/auth/login/refresh",
];

/** Sorts a failed reply and tells the app about the failures that concern all of it. */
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
      if (!ownRefusals.includes(path)) emitter.emit(COMMON_EVENTS.AuthError);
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

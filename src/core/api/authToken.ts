import type { Middleware } from "openapi-fetch";
import { logger } from "../logger";
import { tokenManager } from "../session/tokenManager";
import { handleApiError } from "./errors";
import { pathOf } from "./restClient";

const log = logger.child({ middleware: "authToken" });
const requestIdHeader = "x-zorvi-request-id";

const publicPaths = "/v1/public";
/** These paths need no session and are called without the user's token. */
const unprotected = [
  "/v2/auth/login/initiate",
  "/v2/auth/login/authenticate",
  "/v1/auth/login/refresh",
  publicPaths,
  "/health",
  "/v1/invitations/codes",
  "/api/config/app-version",
];

export function isUnprotectedRoute(path: string): boolean {
  const plain = path.toLowerCase().replace(/\/$/, "");
  const entry = plain.startsWith(`${publicPaths}/`)
    ? publicPaths
    : unprotected.find((candidate) => candidate === plain);
  if (entry) logger.debug(`Route ${path} matches pattern: ${entry}`);
  return entry !== undefined;
}

export function getOrCreateRequestId({ headers }: Request): string {
  const given = headers.get(requestIdHeader);
  if (given) return given;
  const id = `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10)}`;
  headers.set(requestIdHeader, id);
  return id;
}

const asText = (error: unknown) => {
  try {
    return JSON.stringify(error);
  } catch {
    return String(error);
  }
};

/**
 * Returns the access token for a request, refreshed first if needed, or undefined when signed out.
 * Somebody may sign in during the wait, and the request must not go out with the new token: an old sign-out would
 * end the new session.
 */
async function accessTokenFor(context: { pathname: string; requestId: string }) {
  const isSignedIn = tokenManager.getCredentials() !== null;
  const session = tokenManager.getSession();
  const callerCredentials = () =>
    isSignedIn && tokenManager.getSession() !== session ? null : tokenManager.getCredentials();

  const running = tokenManager.getRefreshPromise();
  if (running) {
    log.info("Refresh already in progress; waiting before request", context);
    await running.catch((error: unknown) =>
      log.warn("In-flight refresh failed; proceeding with best-effort token", {
        ...context,
        error,
      }),
    );
  }

  const before = callerCredentials();
  if (!before?.accessToken) {
    log.warn("No access token available for protected route:", context);
    return undefined;
  }
  if (!tokenManager.shouldRefresh()) return before.accessToken;

  log.info("Token needs refresh, attempting refresh before request", context);
  try {
    await tokenManager.forceRefresh();
    return callerCredentials()?.accessToken;
  } catch (error) {
    log.warn("Token refresh failed in middleware:", { ...context, error, errorStr: asText(error) });
    const now = tokenManager.getCredentials();
    return now ? callerCredentials()?.accessToken : before.accessToken;
  }
}

/** Adds the user's token to a request, and emits an event when the backend rejects it. */
export const authTokenMiddleware = {
  async onRequest({ request }) {
    const requestId = getOrCreateRequestId(request);
    const context = { pathname: pathOf(request), requestId };
    if (isUnprotectedRoute(context.pathname)) {
      log.info("Unprotected route, skipping auth:", context);
      return;
    }
    const accessToken = await accessTokenFor(context);
    if (!accessToken) return;
    request.headers.set("Authorization", `Bearer ${accessToken}`);
    log.debug("Auth header added to request:", context);
  },

  onResponse({ request, response }) {
    if (response.ok) return;
    const path = pathOf(request);
    const { type, message, shouldRedirectToLogin } = handleApiError(response, {
      url: request.url,
      method: request.method,
      path,
    });
    log.error("API request failed:", {
      path,
      requestId: request.headers.get(requestIdHeader) ?? "unknown",
      status: response.status,
      type,
      message,
      shouldRedirect: shouldRedirectToLogin,
    });
  },

  onError({ request, error }) {
    if (!(error instanceof Error)) return;
    log.error("Fetch request failed:", {
      context: `${request.method} ${pathOf(request)}`,
      requestId: request.headers.get(requestIdHeader) ?? "unknown",
      message: error.message,
    });
  },
} satisfies Middleware;

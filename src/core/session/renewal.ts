import { failureStatus } from "../api/errors";
import { maintenanceMiddleware } from "../api/maintenance";
import { createRestClient } from "../api/restClient";
import { sleep } from "../async";
import { MAX_RETRY_ATTEMPTS, RETRY_DELAY_MS } from "../constants";
import { logger } from "../logger";
import { signedInUserId, tokenManager, type RefreshReply } from "./tokenManager";

declare module "../api/endpoints" {
  interface Endpoints {
    "POST /v1/auth/login/refresh": { body: { refreshToken: string }; data: RefreshReply };
  }
}

/** Every protected call waits for a running refresh, so a hanging one would block the whole app. */
const refreshTimeout = 30_000;

/** This client has no auth middleware, which would wait for the very refresh that it performs. */
const refreshClient = createRestClient([maintenanceMiddleware], {
  "Content-Type": "application/json",
});

async function refreshTokens(refreshToken: string): Promise<RefreshReply> {
  const { data, error, response } = await refreshClient.POST("/v1/auth/login/refresh", {
    body: { refreshToken },
    timeout: refreshTimeout,
  });

  if (!response.ok) {
    const body = typeof error === "object" ? error : { message: "Token refresh failed" };
    logger.warn("Token refresh failed", body.message);
    // A gateway may refuse without the backend's error body: the status has to tell by itself.
    // eslint-disable-next-line @typescript-eslint/only-throw-error
    throw { ...body, response: { status: response.status } };
  }
  if (!data?.data?.accessToken) throw new Error("No data received from refresh endpoint");
  return data.data;
}

/** Connects the token manager to the backend's refresh endpoint. */
export function configureApiClient() {
  tokenManager.setRefreshTokenCallback(refreshTokens);
  logger.info("API client configured with authentication interceptors");
}

/**
 * Runs a request, and retries it with a refreshed token after a 401. The request must throw errors
 * of the shape `{ response: { status } }`.
 */
export async function secureApiRequest<Result>(
  request: () => Promise<Result>,
  attempts = MAX_RETRY_ATTEMPTS,
): Promise<Result> {
  const caller = signedInUserId();
  for (let attempt = 0; ; attempt++) {
    try {
      if (tokenManager.shouldRefresh()) {
        logger.info(`Attempting token refresh before request, attempt ${attempt + 1}`);
        await tokenManager.forceRefresh();
      }
      return await request();
    } catch (failure) {
      const refused =
        failureStatus({ response: (failure as { response?: object }).response }) === 401;
      if (!refused || attempt >= attempts) throw failure;
      logger.warn(`API request failed with 401, attempt ${attempt + 1}/${attempts + 1}`);
      if (!(await tokenManager.forceRefresh())) throw failure;
      await sleep(RETRY_DELAY_MS * (attempt + 1));
      // One user's request must not be retried with another user's token.
      if (signedInUserId() !== caller) throw failure;
    }
  }
}

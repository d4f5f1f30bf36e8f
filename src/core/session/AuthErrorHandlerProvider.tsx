import { useEffect, type ReactNode } from "react";
import { COMMON_EVENTS, emitter } from "../events";
import { logger } from "../logger";
import { tokenManager } from "./tokenManager";

const log = logger.child({ provider: "AuthErrorHandler" });

/** Refreshes the token whenever the backend answers 401. Returns a function that stops listening. */
export function renewOnAuthErrors() {
  let failCount = 0;
  let nextAllowedAttempt = 0;

  async function renew() {
    if (!tokenManager.getCredentials()?.refreshToken || Date.now() < nextAllowedAttempt) return;
    log.warn("AuthError received: attempting token refresh");
    try {
      await tokenManager.forceRefresh();
      failCount = 0;
      nextAllowedAttempt = 0;
      log.info("AuthError-triggered token refresh succeeded");
    } catch (error) {
      if (!tokenManager.getCredentials()) {
        // The refusal has ended the session. A pause would hide the end of the next one.
        failCount = 0;
        nextAllowedAttempt = 0;
        return;
      }
      failCount += 1;
      const cooldownMs = failCount === 1 ? 20_000 : 120_000;
      nextAllowedAttempt = Date.now() + cooldownMs;
      log.warn("AuthError-triggered token refresh failed (throttled)", {
        failCount,
        cooldownMs,
        nextAllowedAttemptAtMs: new Date(nextAllowedAttempt).toISOString(),
        error,
      });
    }
  }

  const onAuthError = () => void renew();
  log.info("Setting up AuthError event listener");
  emitter.on(COMMON_EVENTS.AuthError, onAuthError);
  return () => {
    log.info("Cleaning up AuthError event listener");
    emitter.off(COMMON_EVENTS.AuthError, onAuthError);
  };
}

export function AuthErrorHandlerProvider({ children }: { children: ReactNode }) {
  useEffect(renewOnAuthErrors, []);
  return children;
}

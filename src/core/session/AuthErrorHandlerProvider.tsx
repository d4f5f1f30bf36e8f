import { useEffect, type ReactNode } from "react";
import { COMMON_EVENTS, emitter } from "../events";
import { logger } from "../logger";
import { tokenManager } from "./tokenManager";

const log = logger.child({ provider: "AuthErrorHandler" });
const firstCooldown = 20_000;
const longestCooldown = 120_000;
/** In milliseconds. If a token is refused sooner after its renewal, another one probably won't help. */
const trialTime = 60_000;

/** A pause of one session would hide the end of the next. */
const startOf = (id: number) => ({ id, failCount: 0, nextAllowedAttempt: 0, renewedAt: 0 });

/** Refreshes the token whenever the backend answers 401. Returns a function that stops listening. */
export function renewOnAuthErrors() {
  let current = startOf(tokenManager.getSession());

  async function renew() {
    if (current.id !== tokenManager.getSession()) current = startOf(tokenManager.getSession());
    // Kept over the wait, because a late reply must not pause the next session's renewals.
    const session = current;
    const pause = session.nextAllowedAttempt - Date.now();
    // A longer pause only means that the phone's clock was set back.
    const isPaused = pause > 0 && pause <= longestCooldown;
    if (!tokenManager.getCredentials()?.refreshToken || isPaused) return;
    log.warn("AuthError received: attempting token refresh");
    // Read before the wait, because all who are refused meanwhile share one renewal.
    const isOnTrial = Date.now() - session.renewedAt < trialTime;
    try {
      await tokenManager.forceRefresh();
      session.failCount = 0;
      session.renewedAt = Date.now();
      session.nextAllowedAttempt = isOnTrial ? session.renewedAt + firstCooldown : 0;
      log.info("AuthError-triggered token refresh succeeded");
    } catch (error) {
      session.failCount += 1;
      const cooldownMs = session.failCount === 1 ? firstCooldown : longestCooldown;
      session.nextAllowedAttempt = Date.now() + cooldownMs;
      log.warn("AuthError-triggered token refresh failed (throttled)", {
        failCount: session.failCount,
        cooldownMs,
        nextAllowedAttemptAtMs: new Date(session.nextAllowedAttempt).toISOString(),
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

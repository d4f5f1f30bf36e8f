import { useAtomValue } from "jotai";
import { useEffect, useRef } from "react";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import { logger } from "@/core/logger";
import { authStateAtom, userCredentialAtom } from "@/core/session/session";
import { tokenManager } from "@/core/session/tokenManager";

/**
 * Signs out a user who starts the app without a key session, since they could see their money but
 * not move it, or with somebody else's, which a phone may still hold after it has refused to store
 * theirs. It checks once; later the key service reports an expiry itself.
 */
export function TurnkeySessionGuard() {
  const { clientState, session, user, wallets } = useKeyState();
  const authState = useAtomValue(authStateAtom);
  const organizationId = useAtomValue(userCredentialAtom)?.organizationId;
  const isOwnSession = session && (session.organizationId === organizationId || !organizationId);
  const checked = useRef(false);

  useEffect(() => {
    if (!session) return logger.info("[TurnkeySessionDebug] No session found");
    const { publicKey, expiry, expirationSeconds, sessionType, organizationId, userId } = session;
    logger.info("[TurnkeySession] Active session", {
      publicKey,
      expiry,
      expiresAt: new Date(expiry * 1000).toISOString(),
      expirationSeconds,
      remainingMinutes: Math.round((expiry * 1000 - Date.now()) / 60_000),
      sessionType,
      organizationId,
      userId,
    });
  }, [session]);

  const state = {
    clientState,
    hasUser: Boolean(user),
    hasSession: Boolean(session),
    walletsCount: wallets.length,
    appAuthState: authState,
  };
  const stateJson = JSON.stringify(state);
  useEffect(() => logger.info("[TurnkeySession] SDK state", JSON.parse(stateJson)), [stateJson]);

  useEffect(() => {
    if (checked.current || clientState !== "ready" || authState === "initializing") return;
    checked.current = true;
    if (authState !== "authenticated" || isOwnSession) return;
    logger.warn(
      "An authenticated user has no key-management session: clearing the backend credentials to force a new sign-in",
    );
    void tokenManager.clearCredentials();
  }, [clientState, authState, isOwnSession]);

  return null;
}

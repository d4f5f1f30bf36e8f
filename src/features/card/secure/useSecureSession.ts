import { useCallback, useEffect, useState } from "react";
import { logger } from "@/core/logger";
import { toast } from "@/ui/toast/toast";
import { generateSessionId } from "./sessionCrypto";

export const log = logger.child({ hook: "CardSecurityHooks" });

export const LIFETIME_MS = 300_000;

export const KEY_REQUIRED = "Public key required for secure operations";

/** Lives in memory only, and must never be logged. */
export interface SecureSession {
  /** The session key under the issuer's RSA key; it travels as the header "SessionId". */
  sessionId: string;
  secretKey: string;
  publicKey: string;
  expiresAt: number;
}

/** Holds one card-data session, which is never renewed: after five minutes it is dropped. */
export function useSecureSession() {
  const [session, setSession] = useState<SecureSession>();
  const [isGenerating, setGenerating] = useState(false);

  useEffect(() => {
    if (!session) return undefined;
    const timer = setTimeout(() => {
      log.info("Session expired, clearing");
      setSession(undefined);
    }, session.expiresAt - Date.now());
    return () => clearTimeout(timer);
  }, [session]);

  const generateSession = useCallback(async (publicKey: string): Promise<SecureSession> => {
    setGenerating(true);
    log.info("Generating new secure session");
    try {
      const keys = await generateSessionId(publicKey);
      const next = { ...keys, publicKey, expiresAt: Date.now() + LIFETIME_MS };
      setSession(next);
      log.info("Secure session generated successfully");
      return next;
    } catch (error) {
      log.error("Failed to generate secure session", error);
      toast.error("Failed to create secure session");
      throw error;
    } finally {
      setGenerating(false);
    }
  }, []);

  const clearSession = useCallback(() => {
    log.info("Clearing secure session");
    setSession(undefined);
  }, []);

  return { session, isGenerating, generateSession, clearSession, hasSession: !!session };
}

/** A phone holds timers back while the app sleeps, so a session can be past its end and still be held. */
export const isAlive = (session: SecureSession | undefined): session is SecureSession =>
  session !== undefined && session.expiresAt > Date.now();

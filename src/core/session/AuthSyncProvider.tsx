import { useEffect, type ReactNode } from "react";
import { logger } from "../logger";
import { store } from "../store";
import { configureApiClient } from "./renewal";
import { isAuthenticatedAtom, sessionAtom } from "./session";
import { tokenManager } from "./tokenManager";
import { clearAfterUsers } from "./userState";

const log = logger.child({ provider: "AuthSyncProvider" });

async function start() {
  try {
    log.info("Initializing authentication system");
    configureApiClient();
    log.info("API client configured with refresh callback");
    await tokenManager.initialize();
    const credential = tokenManager.getCredentials();
    store.set(sessionAtom, credential);
    if (store.get(isAuthenticatedAtom))
      log.info("User authenticated", { userId: credential?.userId });
    else log.info("User not authenticated");
  } catch (error) {
    log.error("Auth initialization failed", error);
    store.set(sessionAtom, null);
  }
}

/** Mirrors the token manager into the session atoms. Returns a function that stops it. */
export function syncSession() {
  void start();
  log.info("Setting up TokenManager listener");
  // This listener is added first, so that the next user never sees the previous user's state.
  const stopClearing = clearAfterUsers();
  const stop = tokenManager.addListener((credential) => {
    log.debug("TokenManager credential changed", {
      hasCredential: credential !== null,
      userId: credential?.userId,
    });
    store.set(sessionAtom, credential);
  });
  return () => {
    log.info("Cleaning up TokenManager listener");
    stop();
    stopClearing();
  };
}

export function AuthSyncProvider({ children }: { children: ReactNode }) {
  useEffect(syncSession, []);
  return children;
}

import { logger, setLogOwner } from "../logger";
import { clearUserQueries } from "../queryClient";
import { tokenManager } from "./tokenManager";

const log = logger.child({ module: "userState" });
const cleanups = new Set<() => void>([clearUserQueries]);

/**
 * Registers a function that runs whenever a user's session ends. Use it for per-user state in memory
 * that lives outside screens and the query cache. For stored state, see `userStorage.ts`.
 *
 *     onUserGone(() => store.set(transferPlanAtom, null));
 */
export function onUserGone(clear: () => void) {
  cleanups.add(clear);
}

/**
 * Runs all registered cleanups. The key session is not cleared, because a sign-in has already stored
 * the new one.
 */
export function clearUserState() {
  for (const clear of cleanups) {
    try {
      clear();
    } catch (error) {
      log.error("Failed to clear a part of the user's state", error);
    }
  }
}

/**
 * Clears the user's state when they sign out, their session expires, or another user replaces them.
 * Returns a function that stops watching.
 */
export function clearAfterUsers() {
  let currentUserId: string | undefined;
  return tokenManager.addListener((credential) => {
    const gone = currentUserId !== undefined && currentUserId !== credential?.userId;
    currentUserId = credential?.userId;
    if (gone) clearUserState();
    setLogOwner(currentUserId).catch((error: unknown) =>
      log.warn("Another user's log is left until the next start", error),
    );
  });
}

import { logger } from "../logger";
import { clearUserQueries } from "../queryClient";
import { tokenManager } from "./tokenManager";

const log = logger.child({ module: "userState" });
const clearings = new Set<() => void>([clearUserQueries]);

/**
 * Has a module's state cleared whenever a user goes. Everything that is kept outside of screens and of
 * the query cache and belongs to one user registers here, beside the state itself:
 *
 *     onUserGone(() => store.set(transferPlanAtom, null));
 */
export function onUserGone(clear: () => void) {
  clearings.add(clear);
}

/** Leaves nothing of the user for the next one. The key session stays: sign-in stores the new one first. */
export function clearUserState() {
  for (const clear of clearings) {
    try {
      clear();
    } catch (error) {
      log.error("Failed to clear a part of the user's state", error);
    }
  }
}

/**
 * Clears when a held user goes, however that comes about, or gives way to another; never when somebody
 * signs in where nobody was. Watches until the function it gives is called.
 */
export function clearAfterUsers() {
  let held: string | undefined;
  return tokenManager.addListener((credential) => {
    const gone = held !== undefined && held !== credential?.userId;
    held = credential?.userId;
    if (gone) clearUserState();
  });
}

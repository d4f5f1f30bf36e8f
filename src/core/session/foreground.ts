import { focusManager } from "@tanstack/react-query";
import type { AppStateStatus } from "react-native";
import { logger } from "../logger";
import { tokenManager } from "./tokenManager";

const log = logger.child({ module: "useAppStateRefresh" });

/**
 * Gives a function that takes each new state of the app: it tells the query cache whether somebody is
 * looking, and renews a due token after a longer absence, before the screens ask for fresh data.
 */
export function followAppState(first: AppStateStatus, minBackgroundTime: number) {
  let state = first;
  let leftAt = 0;

  return async (next: AppStateStatus) => {
    if (next === state) return;
    const previous = state;
    state = next;
    const isFocused = next === "active";
    focusManager.setFocused(isFocused);
    log.info("AppState changed", { prevState: previous, nextAppState: next, isFocused });

    const isAway = (status: AppStateStatus) => status === "inactive" || status === "background";
    if (isAway(next) && previous === "active") leftAt = Date.now();
    if (!isFocused || !isAway(previous)) return;

    const timeInBackground = Date.now() - leftAt;
    const accessToken = tokenManager.getCredentials()?.accessToken;
    if (timeInBackground < minBackgroundTime || !accessToken || !tokenManager.shouldRefresh())
      return;

    log.info("Refreshing token after background", { timeInBackground });
    try {
      await tokenManager.forceRefresh();
      log.info("Token refreshed successfully");
    } catch (error) {
      log.error("Token refresh failed", error);
    }
  };
}

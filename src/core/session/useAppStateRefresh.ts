import { useEffect } from "react";
import { AppState } from "react-native";
import { followAppState } from "./foreground";

/** Renews a due token when the app returns after `minBackgroundTime` milliseconds or more. */
export function useAppStateRefresh({ minBackgroundTime = 10_000 } = {}) {
  useEffect(() => {
    const follow = followAppState(AppState.currentState, minBackgroundTime);
    const subscription = AppState.addEventListener("change", (next) => void follow(next));
    return () => subscription.remove();
  }, [minBackgroundTime]);
}

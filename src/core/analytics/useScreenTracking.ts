import { useCallback } from "react";
import { useFocusEffect, usePathname } from "expo-router";
import { analyticsService } from "./analyticsService";

/** Reports a screen view whenever the calling screen gains focus. The name defaults to the path. */
export function useScreenTracking(name?: string) {
  // Reading the path would render a named screen again at every navigation in the app.
  // eslint-disable-next-line react-hooks/rules-of-hooks -- a caller names its screen always or never
  const screen = (name ?? usePathname()) || "unknown";
  useFocusEffect(
    useCallback(() => {
      // A screen that is being left briefly sees the next screen's path while it still has focus.
      const report = setTimeout(() => analyticsService.logScreenView(screen, "Screen"));
      return () => clearTimeout(report);
    }, [screen]),
  );
}

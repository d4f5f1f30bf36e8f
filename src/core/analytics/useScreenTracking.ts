import { useCallback } from "react";
import { useFocusEffect, usePathname } from "expo-router";
import { analyticsService } from "./analyticsService";

/** Reports a screen view whenever the calling screen gains focus. The name defaults to the path. */
export function useScreenTracking(name?: string) {
  const path = usePathname();
  const screen = name || path || "unknown";
  useFocusEffect(
    useCallback(() => {
      // A screen that is being left briefly sees the next screen's path while it still has focus.
      const report = setTimeout(() => analyticsService.logScreenView(screen, "Screen"));
      return () => clearTimeout(report);
    }, [screen]),
  );
}

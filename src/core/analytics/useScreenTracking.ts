import { useCallback } from "react";
import { useFocusEffect, usePathname } from "expo-router";
import { analyticsService } from "./analyticsService";

/** Reports a view each time the calling screen comes into focus, under its name or else its path. */
export function useScreenTracking(name?: string) {
  const path = usePathname();
  const screen = name || path || "unknown";
  useFocusEffect(
    useCallback(() => {
      // A screen that is being left sees the next one's path for a moment, still in focus.
      const report = setTimeout(() => analyticsService.logScreenView(screen, "Screen"));
      return () => clearTimeout(report);
    }, [screen]),
  );
}

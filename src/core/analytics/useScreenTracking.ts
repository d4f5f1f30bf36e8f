import { useCallback } from "react";
import { useFocusEffect, usePathname } from "expo-router";
import { analyticsService } from "./analyticsService";

/** Reports a view each time the calling screen comes into focus, under its name or else its path. */
export function useScreenTracking(name?: string) {
  const path = usePathname();
  const screen = name || path || "unknown";
  useFocusEffect(useCallback(() => analyticsService.logScreenView(screen, "Screen"), [screen]));
}

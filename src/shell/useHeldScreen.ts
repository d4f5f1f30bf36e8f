import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { onBackPress } from "@/device/backPress";
import { holdLinks } from "./links/redirectSystemPath";

/** For a screen that only its own work may end: neither the way back nor a link leads away from it. */
export function useHeldScreen(isHeld = true) {
  useFocusEffect(
    useCallback(() => {
      if (!isHeld) return undefined;
      const releases = [onBackPress(() => {}), holdLinks()];
      return () => releases.forEach((release) => release());
    }, [isHeld]),
  );
}

import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { onBackPress } from "@/device/backPress";
import { holdLinks } from "./links/redirectSystemPath";

/** Blocks the back button and incoming links while the calling screen has focus. */
export function useHeldScreen(isHeld = true) {
  useFocusEffect(
    useCallback(() => {
      if (!isHeld) return undefined;
      const releases = [onBackPress(() => {}), holdLinks()];
      return () => releases.forEach((release) => release());
    }, [isHeld]),
  );
}

import { useEffect } from "react";
import { preloadRoute } from "@/device/preloadRoute";

/** Loads the screens that follow a paying form, so that a lost connection can't hide the result. */
export function usePreloadedRoutes(paths: string[]) {
  const list = paths.join(" ");
  useEffect(() => list.split(" ").forEach(preloadRoute), [list]);
}

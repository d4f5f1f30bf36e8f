import { router, type Href } from "expo-router";

/** Opens a screen from code that is no part of one. */
export function openRoute(pathname: string, params: Record<string, unknown> = {}) {
  router.push({ pathname, params } as Href);
}

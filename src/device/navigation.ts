import { router, type Href } from "expo-router";

/** Navigates from code outside React components. */
export function openRoute(pathname: string, params: Record<string, unknown> = {}) {
  router.push({ pathname, params } as Href);
}

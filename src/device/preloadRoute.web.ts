import { ctx } from "expo-router/_ctx";

/** Metro's `require.context` over src/app. In the browser, asking for a file downloads it. */
const routes = ctx as { keys(): string[] } & ((file: string) => unknown);

/** "./(app)/account/send/index.tsx" becomes "/account/send". */
const pathOf = (file: string) => file.replace(/^\.|\/\([^/]*\)|(\/index)?\.tsx$/g, "") || "/";

/**
 * Downloads the code of a route and its layouts. `router.prefetch` won't do: it also mounts the
 * screen, and a processing screen pays when it is mounted.
 */
export function preloadRoute(path: string) {
  const route = routes.keys().find((file) => pathOf(file) === path);
  const files = routes
    .keys()
    .filter((file) => route?.startsWith(file.replace(/_layout\.tsx$/, "")));
  // After a failed download the router tries again when the route is opened.
  for (const file of files) Promise.resolve(routes(file)).catch(() => {});
}

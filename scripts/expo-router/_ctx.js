/*
 * Replaces Expo Router's own `_ctx` in web builds. Metro's Babel preset inlines the settings below
 * only into a file with this path.
 */
const lazy = require.context(
  process.env.EXPO_ROUTER_APP_ROOT,
  true,
  /^\.\/(?!\+native-intent).*\.tsx?$/,
  process.env.EXPO_ROUTER_IMPORT_MODE,
);

// React reveals suspended content up to 300 ms late, once for each nested layout. Signing out without
// a network must also still reach the login screen.
const first = require.context(
  process.env.EXPO_ROUTER_APP_ROOT,
  true,
  /^\.\/(_layout|\(app\)\/_layout|\(auth\)\/(_layout|splash|login))\.tsx$/,
);

// The development server bundles all routes together, and the router then expects modules, not promises.
const laterRoutes = process.env.EXPO_ROUTER_IMPORT_MODE === "lazy" ? lazy.keys() : [];
const unrequestedLayouts = new Set(
  laterRoutes.filter((route) => route.endsWith("/_layout.tsx") && !first.keys().includes(route)),
);

/** Nested layouts download together; one after the other, each would suspend on its own. */
function requestLayoutsIn(folder) {
  for (const layout of unrequestedLayouts) {
    if (!layout.startsWith(folder)) continue;
    unrequestedLayouts.delete(layout);
    // After a failed download the router tries again when the layout is rendered.
    Promise.resolve(lazy(layout)).catch(() => {});
  }
}

// Once the first screen is up, the rest follow, so that no navigation waits for a layout.
setTimeout(() => requestLayoutsIn("./"), 3000);

/** The routes that every start shows are in the main bundle; the others load on first use. */
function load(route) {
  if (first.keys().includes(route)) return first(route);
  if (!unrequestedLayouts.has(route)) return lazy(route);
  // The router asks for every layout at start, but awaits only those that it renders.
  return {
    then(onLoad, onError) {
      requestLayoutsIn(route.replace("_layout.tsx", ""));
      return lazy(route).then(onLoad, onError);
    },
  };
}

export const ctx = Object.assign(load, { keys: lazy.keys, resolve: lazy.resolve, id: lazy.id });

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

/** The routes that every start shows are in the main bundle; the others load on first use. */
export const ctx = Object.assign(
  (route) => (first.keys().includes(route) ? first(route) : lazy(route)),
  { keys: lazy.keys, resolve: lazy.resolve, id: lazy.id },
);

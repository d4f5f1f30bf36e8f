/*
 * Stands in for the router's own module in web builds; the bundler gives the settings below only to a
 * file of this very path.
 */
const lazy = require.context(
  process.env.EXPO_ROUTER_APP_ROOT,
  true,
  /^\.\/(?!\+native-intent).*\.tsx?$/,
  process.env.EXPO_ROUTER_IMPORT_MODE,
);

// React shows what it had to wait for up to 300 ms late, and would do so for each of these in turn.
// Who signs out without a network has to end on the login screen all the same.
const first = require.context(
  process.env.EXPO_ROUTER_APP_ROOT,
  true,
  /^\.\/(_layout|\(app\)\/_layout|\(auth\)\/(_layout|splash|login))\.tsx$/,
);

/** The routes that every start shows come with it, the others are fetched on first use. */
export const ctx = Object.assign(
  (route) => (first.keys().includes(route) ? first(route) : lazy(route)),
  { keys: lazy.keys, resolve: lazy.resolve, id: lazy.id },
);

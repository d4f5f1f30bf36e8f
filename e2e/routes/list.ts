import { readdirSync } from "node:fs";
import { sep } from "node:path";
import type { Parameters } from "./parameters";

const root = "src/app";

/** "(app)/(stack)/card/top-up/index.tsx" is the route "/card/top-up". */
function routeOf(file: string) {
  const segments = file.replace(/\.tsx$/, "").split(sep);
  return `/${segments.filter((segment) => !/^(\(.+\)|index)$/.test(segment)).join("/")}`;
}

/** Every route, found from the files, so that a new one is walked by itself. */
export const allRoutes = () =>
  readdirSync(root, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".tsx") && !file.endsWith("_layout.tsx"))
    .map(routeOf)
    .sort();

/** Fills the route's `[segments]` from the parameters; the others become the query. */
export function addressOf(route: string, parameters: Parameters) {
  const query = new URLSearchParams(parameters);
  const path = route.replace(/\[(\.\.\.)?(\w+)\]/g, (_, catchAll: string, name: string) => {
    const value = query.get(name);
    if (!value) throw new Error(`e2e/routes/parameters.ts needs a row with "${name}"`);
    query.delete(name);
    return catchAll ? value : encodeURIComponent(value);
  });
  const search = query.toString().replaceAll("+", "%20");
  return search ? `${path}?${search}` : path;
}

import { readdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";

/*
 * Writes the types that make a wrong route a compile error. Expo generates its own only while the dev
 * server runs, so a fresh clone would be checked without them. Ours are committed.
 */

export const routeTypesFile = join(__dirname, "../src/routes.d.ts");

const parameter = /\[(\.\.\.)?(\w+)\]/g;

/** The segments of every screen's path, such as ["(app)", "card", "[id]"]. */
const screens = () =>
  readdirSync(join(__dirname, "../src/app"), { recursive: true, encoding: "utf8" })
    .filter((file) => /\.tsx?$/.test(file))
    .map((file) => file.replace(/\.tsx?$/, "").split(/[\\/]/))
    .filter((segments) => !/^[_+]/.test(segments.at(-1)!))
    .map((segments) => segments.filter((segment) => segment !== "index"));

/** Every way to write a path: each group in parentheses may be left out. */
const spellings = (segments: string[]) =>
  segments
    .reduce(
      (paths, segment) => [
        ...paths.map((path) => `${path}/${segment}`),
        ...(segment.startsWith("(") ? paths : []),
      ],
      [""],
    )
    .map((path) => path || "/");

const paramsOf = (path: string) =>
  [...path.matchAll(parameter)]
    .map(([, rest, name]) => `${name}: ${rest ? "Value[]" : "Value"}`)
    .join("; ");

export function routeTypes() {
  const paths = [...new Set(screens().flatMap(spellings))].sort();
  const dynamic = paths.filter((path) => path.includes("["));
  const union = (members: string[]) => members.map((member) => `\n  | ${member}`).join("");

  return `// Written by \`npm run routes\`.
import type * as Router from "expo-router";

type StaticPath =${union(paths.filter((path) => !dynamic.includes(path)).map((path) => `"${path}"`))};

type FilledPath =${union(dynamic.map((path) => `\`${path.replace(parameter, "${string}")}\``))};

type DynamicRoute<Value, Params> =${union(dynamic.map((path) => `{ pathname: "${path}"; params: Params & { ${paramsOf(path)} } }`))};

type OtherPath = Router.RelativePathString | Router.ExternalPathString;

type Route<Value, Params> =
  | { pathname: StaticPath | OtherPath; params?: Params }
  | DynamicRoute<Value, Params>;

declare module "expo-router" {
  export namespace ExpoRouter {
    export interface __routes {
      hrefInputParams: Route<string | number, Router.UnknownInputParams>;
      hrefOutputParams: Route<string, Router.UnknownOutputParams>;
      href:
        | StaticPath
        | \`\${StaticPath}?\${string}\`
        | FilledPath
        | OtherPath
        | Route<string | number, Router.UnknownInputParams>;
    }
  }
}
`;
}

/** `npm run routes`: needed after a route file was added, renamed or removed. */
if (require.main === module) writeFileSync(routeTypesFile, routeTypes());

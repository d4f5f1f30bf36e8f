import { readdirSync, readFileSync } from "node:fs";
import { routeTypes, routeTypesFile } from "./routes";

test("the route table is whole", () => {
  const files = readdirSync("src/app", { recursive: true, withFileTypes: true }).filter((entry) =>
    entry.isFile(),
  );
  expect(files).toHaveLength(187);
  expect(files.filter(({ name }) => name === "_layout.tsx")).toHaveLength(38);
});

test("the route types are up to date: run `npm run routes`", () => {
  expect(readFileSync(routeTypesFile, "utf8")).toBe(routeTypes());
});

import { readFileSync } from "node:fs";
import { routeTypes, routeTypesFile } from "./routes";

test("the route types are up to date: run `npm run routes`", () => {
  expect(readFileSync(routeTypesFile, "utf8")).toBe(routeTypes());
});

import { readFileSync } from "node:fs";
import { indexFile, registry } from "./icons";

test("the table of icons lists every drawing", () => {
  expect(readFileSync(indexFile, "utf8")).toBe(registry());
});

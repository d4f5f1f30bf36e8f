import { readdirSync } from "node:fs";

test("the route table is whole", () => {
  const files = readdirSync("src/app", { recursive: true, withFileTypes: true }).filter((entry) =>
    entry.isFile(),
  );
  expect(files).toHaveLength(187);
  expect(files.filter(({ name }) => name === "_layout.tsx")).toHaveLength(38);
});

import { existsSync, readdirSync, readFileSync } from "node:fs";

it("compiles every patched Android library, because Expo would take its ready-made one", () => {
  const { expo } = JSON.parse(readFileSync("package.json", "utf8"));
  const readyMade = readdirSync("patches")
    .filter((file) => readFileSync(`patches/${file}`, "utf8").includes("/android/src/"))
    .map((file) => file.replace(/\+[^+]+$/, "").replace("+", "/"))
    .filter((name) => existsSync(`node_modules/${name}/local-maven-repo`));
  expect(expo.autolinking.android.buildFromSource).toEqual(expect.arrayContaining(readyMade));
});

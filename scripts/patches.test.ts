import { existsSync, readdirSync, readFileSync } from "node:fs";

it.each([
  ["android", "/android/src/", (name: string) => [`node_modules/${name}/local-maven-repo`]],
  [
    "ios",
    "/ios/",
    (name: string) => [
      `node_modules/${name}/prebuilds`,
      // Expo's build service fetches these.
      `node_modules/expo-modules-autolinking/external-configs/ios/${name}`,
    ],
  ],
])("compiles every library that is patched for %s, not Expo's ready-made one", (...row) => {
  const [platform, code, readyMadeIn] = row;
  const { expo } = JSON.parse(readFileSync("package.json", "utf8"));
  const readyMade = readdirSync("patches")
    .filter((file) => readFileSync(`patches/${file}`, "utf8").includes(code))
    .map((file) => file.replace(/\+[^+]+$/, "").replace("+", "/"))
    .filter((name) => readyMadeIn(name).some(existsSync));
  expect(readyMade).not.toEqual([]);
  expect(expo.autolinking[platform].buildFromSource).toEqual(expect.arrayContaining(readyMade));
});

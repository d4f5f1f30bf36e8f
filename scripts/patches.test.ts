import { existsSync, readdirSync, readFileSync } from "node:fs";

const readyMadeIn = {
  android: ["node_modules/*/local-maven-repo"],
  // Expo's build service fetches those that the second folder names.
  ios: ["node_modules/*/prebuilds", "node_modules/expo-modules-autolinking/external-configs/ios/*"],
};

it.each(["android", "ios"] as const)(
  "compiles every library that is patched for %s, not Expo's ready-made one",
  (platform) => {
    const { expo } = JSON.parse(readFileSync("package.json", "utf8"));
    const readyMade = readdirSync("patches")
      .filter((file) => readFileSync(`patches/${file}`, "utf8").includes(`/${platform}/`))
      .map((file) => file.replace(/\+[^+]+$/, "").replace("+", "/"))
      .filter((name) => readyMadeIn[platform].some((path) => existsSync(path.replace("*", name))));
    expect(readyMade).not.toEqual([]);
    expect(expo.autolinking[platform].buildFromSource).toEqual(expect.arrayContaining(readyMade));
  },
);

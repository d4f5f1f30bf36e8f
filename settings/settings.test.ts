import { spawnSync } from "node:child_process";
import {
  cpSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { parseEnv } from "node:util";

const read = (path: string) => readFileSync(join(__dirname, path), "utf8");
const settings = parseEnv(read("sandbox.env")) as Record<string, string>;

test("the app reads exactly the settings that sandbox.env lists", () => {
  const sources = readdirSync(join(__dirname, "../src"), { recursive: true, encoding: "utf8" })
    .filter((path) => /\.tsx?$/.test(path) && !/\.test\.tsx?$/.test(path))
    .map((path) => read(`../src/${path}`));
  const names = sources.join("\n").matchAll(/process\.env\.(EXPO_PUBLIC_\w+)/g);
  const used = new Set([...names].map(([, name]) => name));
  expect([...used].sort()).toEqual(Object.keys(settings).sort());
});

describe("a deployment's own file", () => {
  const name = "settings-test";
  const file = join(__dirname, `${name}.env`);
  afterEach(() => rmSync(file, { force: true }));

  const load = (changes: Record<string, string>) => {
    const own = {
      ...settings,
      EXPO_PUBLIC_SANDBOX: "",
      EXPO_PUBLIC_TURNKEY_SIGNER_PUBLIC_KEY: "",
      ...changes,
    };
    writeFileSync(
      file,
      Object.entries(own)
        .map(([key, value]) => `${key}='${value}'\n`)
        .join(""),
    );
    const script = `require(${JSON.stringify(join(__dirname, "load.js"))}).loadSettings("${name}")`;
    return spawnSync(process.execPath, ["-e", script], {
      env: { NODE_ENV: "test" },
      encoding: "utf8",
    }).stderr;
  };

  test.each<[string, Record<string, string>, string]>([
    ["is complete", { EXPO_PUBLIC_APP_ENV: "production" }, ""],
    ["uses the sandbox in preview", { EXPO_PUBLIC_SANDBOX: "true" }, ""],
    ["leaves the captcha out", { EXPO_PUBLIC_HCAPTCHA_SITE_KEY: "" }, ""],
    [
      "replaces Turnkey's signer",
      { EXPO_PUBLIC_TURNKEY_SIGNER_PUBLIC_KEY: "04ab" },
      "Only a build against",
    ],
    [
      "lacks the backend",
      { EXPO_PUBLIC_BACKEND_API_URL: "" },
      "lacks EXPO_PUBLIC_BACKEND_API_URL.",
    ],
    [
      "uses the sandbox in production",
      { EXPO_PUBLIC_APP_ENV: "production", EXPO_PUBLIC_SANDBOX: "true" },
      "A production build must not",
    ],
  ])("that %s", (_, changes, complaint) => {
    const errors = load(changes);
    if (complaint) expect(errors).toContain(complaint);
    else expect(errors).toBe("");
  });
});

test("what Xcode and Android Studio build takes the settings for which their project was generated", () => {
  const root = mkdtempSync(join(tmpdir(), "zorvi-settings-"));
  for (const file of ["load.js", "sandbox.env"]) {
    cpSync(join(__dirname, file), join(root, "settings", file));
  }
  writeFileSync(
    join(root, "settings/own.env"),
    read("sandbox.env").replace("APP_ENV=preview", "APP_ENV=development"),
  );
  const run = (script: string, env = {}) => {
    const code = `const settings = require("./settings/load"); ${script}; console.log(process.env.EXPO_PUBLIC_APP_ENV)`;
    const options = { cwd: root, env: { NODE_ENV: "test", ...env }, encoding: "utf8" } as const;
    const { stdout, stderr } = spawnSync(process.execPath, ["-e", code], options);
    return stdout.trim() || stderr;
  };
  const generate = (platform: string, name: string) => {
    mkdirSync(join(root, platform));
    run(`settings.loadBuildSettings(); settings.rememberSettings("${platform}")`, {
      ZORVI_SETTINGS: name,
    });
  };

  expect(run("settings.loadBuildSettings()")).toBe("preview");
  generate("ios", "own");
  expect(run("settings.loadBuildSettings()")).toBe("development");
  // The demo and the tests stay with the sandbox.
  expect(run("settings.loadSettings()")).toBe("preview");
  generate("android", "sandbox");
  expect(run("settings.loadBuildSettings()")).toContain("generated for different settings");
  rmSync(root, { recursive: true });
});

// Runs before every command: brings node_modules in line with the lock file and the patches.
import { execSync, spawnSync } from "node:child_process";
import { readFileSync } from "node:fs";

const packages = (file) => {
  try {
    return JSON.parse(readFileSync(file, "utf8")).packages ?? {};
  } catch {
    return {};
  }
};

const wanted = packages("package-lock.json");
const installed = packages("node_modules/.package-lock.json");
const missing = Object.entries(wanted).some(
  ([path, { version, optional }]) =>
    path !== "" && !optional && installed[path]?.version !== version,
);

/** Applies the patches. A patch that is there already is fine; one that has changed needs new packages. */
const patch = () =>
  spawnSync("npx", ["--no-install", "patch-package", "--error-on-fail"]).status === 0;

if (missing || !patch()) {
  console.log("Installing packages (npm ci) …");
  execSync("npm ci --no-audit --no-fund", { stdio: "inherit" });
}

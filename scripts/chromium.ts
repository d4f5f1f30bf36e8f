import { execFileSync, execSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import { chromium as downloaded } from "playwright-core";

const names = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable"];

function find(): string | undefined {
  const path = process.env.PATH ?? "";
  const places = path.split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)));
  return [process.env.CHROMIUM, ...places].find((file) => {
    try {
      accessSync(file ?? "", constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
}

/** The path of Chromium for the journeys. It is installed if the PATH has none. */
export function chromium(): string {
  const present = find();
  if (present) return present;
  console.log("No Chromium on the PATH: installing it …");
  try {
    if (process.getuid?.() === 0) {
      execSync("apt-get update -qq && apt-get install -y -qq chromium", { stdio: "ignore" });
      const installed = find();
      if (installed) return installed;
    }
    execFileSync("npx", ["playwright-core", "install", "chromium"], { stdio: "ignore" });
    return downloaded.executablePath();
  } catch {
    throw new Error("Install Chromium, or set CHROMIUM to a browser's path, and run again.");
  }
}

import { createHash } from "node:crypto";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

const folder = join(__dirname, "contracts");

/** The contracts' sources by name. */
export const readSources = (): Record<string, string> =>
  Object.fromEntries(
    readdirSync(folder)
      .filter((file) => file.endsWith(".sol"))
      .sort()
      .map((file) => [file.slice(0, -".sol".length), readFileSync(join(folder, file), "utf8")]),
  );

/** Tells whether contracts.json was compiled from these very sources. */
export const fingerprint = (sources: Record<string, string>) =>
  createHash("sha256").update(JSON.stringify(sources)).digest("hex");

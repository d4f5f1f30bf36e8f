import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";

export const sandboxFolder = join(__dirname, "../..");

/** Every Solidity file of the sandbox, relative to its folder. Each holds one contract of the file's name. */
export const contractPaths = () =>
  readdirSync(sandboxFolder, { recursive: true, encoding: "utf8" })
    .filter((path) => path.endsWith(".sol"))
    .sort();

export const readSource = (path: string) => readFileSync(join(sandboxFolder, path), "utf8");

export const compiledFileOf = (path: string) => join(sandboxFolder, path.replace(/sol$/, "json"));

/** A hash of a source and of the local files that it imports. */
export function sourceHash(path: string): string {
  const source = readSource(path);
  const imports = [...source.matchAll(/^import .*"(\.[^"]+)";/gm)].map(([, relative]) =>
    sourceHash(join(dirname(path), relative!)),
  );
  return createHash("sha256")
    .update([source, ...imports].join())
    .digest("hex");
}

/** The contracts whose compiled file is missing or out of date. */
export const staleContracts = () =>
  contractPaths().filter((path) => {
    const file = compiledFileOf(path);
    return !existsSync(file) || !readFileSync(file, "utf8").includes(sourceHash(path));
  });

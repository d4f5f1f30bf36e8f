/**
 * Compiles the contracts of this chain into contracts.json, so that no sandbox has to do it when it starts.
 * After a change in contracts/: `npx tsx sandbox/chains/base/compile.ts`
 */
import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { fingerprint, readSources } from "./sources";

interface Compiled {
  errors?: { severity: string; formattedMessage: string }[];
  contracts: Record<
    string,
    Record<string, { abi: unknown; evm: { deployedBytecode: { object: string } } }>
  >;
}

const { compile } = require("solc") as { compile(input: string): string };

const sources = readSources();
const { errors = [], contracts } = JSON.parse(
  compile(
    JSON.stringify({
      language: "Solidity",
      sources: Object.fromEntries(
        Object.entries(sources).map(([name, content]) => [`${name}.sol`, { content }]),
      ),
      settings: {
        evmVersion: "prague",
        metadata: { appendCBOR: false },
        optimizer: { enabled: true, runs: 200 },
        outputSelection: { "*": { "*": ["abi", "evm.deployedBytecode.object"] } },
      },
    }),
  ),
) as Compiled;
for (const { formattedMessage } of errors) console.error(formattedMessage);
if (errors.some(({ severity }) => severity === "error")) process.exit(1);

// Each file holds one contract, which bears the file's name.
const compiled = Object.fromEntries(
  Object.keys(sources).map((name) => {
    const { abi, evm } = contracts[`${name}.sol`]![name]!;
    return [name, { abi, code: `0x${evm.deployedBytecode.object}` }];
  }),
);
const file = join(__dirname, "contracts.json");
writeFileSync(file, JSON.stringify({ sources: fingerprint(sources), compiled }));
execFileSync("npx", ["prettier", "--write", file], { stdio: "inherit" });

/**
 * `npm run contracts` compiles every changed Name.sol in the sandbox into a Name.json beside it.
 * The results are committed, so that starting a sandbox never needs solc.
 */
import { execFileSync } from "node:child_process";
import { readFileSync, writeFileSync } from "node:fs";
import { basename } from "node:path";
import { compiledFileOf, readSource, sourceHash, staleContracts } from "./sources";

interface SolcOutput {
  errors?: { severity: string; formattedMessage: string }[];
  contracts: Record<
    string,
    Record<string, { abi: unknown; evm: { bytecode: { object: string } } }>
  >;
}

const solc = require("solc") as { compile(input: string, callbacks: object): string };

function findImport(path: string) {
  try {
    const isPackage = path.startsWith("@");
    return { contents: isPackage ? readFileSync(require.resolve(path), "utf8") : readSource(path) };
  } catch {
    return { error: "File not found" };
  }
}

function compile(path: string) {
  const name = basename(path, ".sol");
  const input = {
    language: "Solidity",
    sources: { [path]: { content: readSource(path) } },
    settings: {
      evmVersion: "prague",
      metadata: { appendCBOR: false },
      optimizer: { enabled: true, runs: 200 },
      outputSelection: { [path]: { [name]: ["abi", "evm.bytecode.object"] } },
    },
  };
  const output = solc.compile(JSON.stringify(input), { import: findImport });
  const { errors = [], contracts } = JSON.parse(output) as SolcOutput;
  for (const { formattedMessage } of errors) console.error(formattedMessage);

  const contract = contracts?.[path]?.[name];
  if (!contract || errors.some(({ severity }) => severity === "error")) {
    console.error(`✗ ${path} did not compile to a contract named ${name}`);
    process.exitCode = 1;
    return;
  }
  const file = compiledFileOf(path);
  const bytecode = `0x${contract.evm.bytecode.object}`;
  writeFileSync(
    file,
    JSON.stringify({ sourceHash: sourceHash(path), abi: contract.abi, bytecode }),
  );
  execFileSync("npx", ["prettier", "--write", file]);
  console.log(`✓ ${path}`);
}

const stale = staleContracts();
if (stale.length === 0) console.log("All contracts are up to date.");
stale.forEach(compile);

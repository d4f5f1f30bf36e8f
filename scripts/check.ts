import { start, stopTogether, warningsIn } from "./processes";

export const seconds = (began: number) => `${((Date.now() - began) / 1000).toFixed(1)} s`;

export async function run(command: string, args: string[], env = {}) {
  let output = "";
  const { ended } = start("npx", [command, ...args], { env, onOutput: (text) => (output += text) });
  return { code: await ended, output };
}

/** Prints one line, and the output of a check that failed. */
export async function check(name: string, command: string, args: string[]) {
  const began = Date.now();
  const { code, output } = await run(command, args);
  console.log(`${code === 0 ? "✓" : "✗"} ${name} (${seconds(began)})`);
  for (const line of code === 0 ? warningsIn(output) : [output]) console.log(line);
  return code === 0;
}

export const codeChecks: [name: string, command: string, args: string[]][] = [
  ["types", "tsc", ["--noEmit"]],
  ["lint", "eslint", ["."]],
  ["format", "prettier", ["--check", "--log-level", "warn", "."]],
  ["imports", "depcruise", ["src", "sandbox"]],
];

/** `npm run check`: the checks that run no code. */
if (require.main === module) {
  stopTogether();
  void Promise.all(codeChecks.map((one) => check(...one))).then((results) =>
    process.exit(results.every(Boolean) ? 0 : 1),
  );
}

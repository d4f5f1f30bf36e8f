import { cpus } from "node:os";
import { chromium } from "./chromium";
import { start, stopTogether } from "./processes";

/**
 * Runs every check. The checks of the code run side by side with the web build;
 * the journeys follow when that stands. Ends with one line, "N passed, N failed".
 */
const web = "dist/journeys";
let passed = 0;
let failed = 0;

async function run(command: string, args: string[], env = {}) {
  let output = "";
  const { ended } = start("npx", [command, ...args], { env, onOutput: (text) => (output += text) });
  return { code: await ended, output };
}

async function check(name: string, command: string, args: string[]) {
  const began = Date.now();
  const { code, output } = await run(command, args);
  console.log(`${code === 0 ? "✓" : "✗"} ${name} (${seconds(began)})`);
  if (code !== 0) console.log(output);
  if (code === 0) passed++;
  else failed++;
}

/** A whole run of tests counts by its tests, so that the last line tells how many stand. */
async function tests(name: string, args: string[], env = {}) {
  const began = Date.now();
  const { code, output } = await run("jest", args, env);
  const count = (what: string) =>
    Number(new RegExp(`^Tests:.*?(\\d+) ${what}`, "m").exec(output)?.[1] ?? 0);
  const broken = Math.max(count("failed"), code === 0 ? 0 : 1);
  passed += count("passed");
  failed += broken;
  console.log(
    `${broken ? "✗" : "✓"} ${name}: ${count("passed")} passed, ${broken} failed (${seconds(began)})`,
  );
  if (broken) console.log(output);
}

const seconds = (began: number) => `${((Date.now() - began) / 1000).toFixed(1)} s`;

async function main() {
  stopTogether();
  const browser = chromium();
  const workers = `--maxWorkers=${Math.max(2, Math.floor(cpus().length / 2))}`;

  await Promise.all([
    check("types", "tsc", ["--noEmit"]),
    check("lint", "eslint", ["."]),
    check("format", "prettier", ["--check", "--log-level", "warn", "."]),
    check("imports", "depcruise", ["src", "sandbox"]),
    check("web build", "expo", ["export", "--platform", "web", "--output-dir", web]),
    tests("rules and screens", [
      "--selectProjects",
      "rules",
      "screens",
      "--passWithNoTests",
      workers,
    ]),
  ]);
  await tests("journeys", ["--selectProjects", "journeys", workers], {
    CHROMIUM: browser,
    WEB_BUILD: web,
  });

  console.log(`\n${passed} passed, ${failed} failed`);
  process.exit(failed === 0 ? 0 : 1);
}

void main();

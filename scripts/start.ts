import { networkInterfaces } from "node:os";
import { loadSettings } from "../settings/load";
import { freePort, start, stopTogether } from "./processes";

/**
 * Starts the sandbox and Metro; Ctrl-C ends both.
 * With --lan, a phone in the same network can reach them too.
 */
async function main() {
  stopTogether();
  // The sandbox reads the settings too: they decide between test nets and main nets.
  loadSettings();
  const lan = process.argv.includes("--lan");
  const address = lan ? lanAddress() : "localhost";
  const host = lan ? "0.0.0.0" : "127.0.0.1";
  const sandboxPort = await freePort(4400, host);
  const appPort = await freePort(8081, "::");
  const sandboxUrl = `http://${address}:${sandboxPort}`;

  // The settings file names the sandbox's default address, and the environment wins over the file.
  for (const [name, value] of Object.entries<string | undefined>(process.env)) {
    if (!name.startsWith("EXPO_PUBLIC_")) continue;
    process.env[name] = value?.replaceAll("localhost:4400", `${address}:${sandboxPort}`);
  }

  const sandboxOptions = ["--port", `${sandboxPort}`, "--host", host];
  const sandbox = start("npx", ["tsx", "sandbox/main.ts", ...sandboxOptions]);
  const metroOptions = ["--port", `${appPort}`, lan ? "--lan" : "--localhost"];
  const metro = start("npx", ["expo", "start", ...metroOptions], {
    env: {
      BROWSER: "none",
      EXPO_OFFLINE: "1",
      // Bundles everything at once, or the first sign-in would wait for the chains' libraries.
      EXPO_NO_METRO_LAZY: "1",
      EXPO_NO_TYPESCRIPT_SETUP: "1",
      EXPO_NO_TELEMETRY: "1",
    },
    onOutput: printProblems,
  });
  void Promise.race([sandbox.ended, metro.ended]).then(() => {
    console.error("The sandbox or Metro has stopped; see the messages above.");
    process.exit(1);
  });

  console.log("Starting. The first bundle takes a minute or two; later starts use Metro's cache.");
  await fetchWhenUp(`http://127.0.0.1:${sandboxPort}/backend/health`);
  await buildFirstBundle(`http://localhost:${appPort}`);

  const lines = [
    `Zorvi is at    http://${address}:${appPort}`,
    `Sign in as     ann@example.com; the "mailed" code appears here.`,
    `Control page   ${sandboxUrl}/control (people, mail, clock, prices, money)`,
    lan && "On a phone     open the development build and enter the first address.",
    lan && "Careful        the control page is open to everybody in this network.",
    "Ctrl-C ends everything.",
  ];
  console.log(`\n  ${lines.filter(Boolean).join("\n  ")}\n`);
}

/** Requests the page's scripts once, so that the app opens at once when its address is printed. */
async function buildFirstBundle(url: string) {
  const html = await (await fetchWhenUp(url)).text();
  for (const [, path] of html.matchAll(/<script src="([^"]+)"/g)) {
    // A failed bundle is not fatal: Metro prints the error, and tries again after the next edit.
    await fetch(new URL(path!.replaceAll("&amp;", "&"), url)).catch(() => {});
  }
}

/** Passes on Metro's errors. Its progress lines and the app's own log would bury the mailed codes. */
function printProblems(output: string) {
  const isProblem = /\b(ERROR(?!])|\w*Error:|Bundling failed|Unable to resolve)/.test(output);
  if (isProblem) process.stdout.write(output);
}

async function fetchWhenUp(url: string): Promise<Response> {
  for (const deadline = Date.now() + 120_000; Date.now() < deadline;) {
    const response = await fetch(url).catch(() => undefined);
    if (response) return response;
    await new Promise((done) => setTimeout(done, 100));
  }
  console.error(`Nothing answers at ${url}; see the messages above.`);
  process.exit(1);
}

function lanAddress(): string {
  const address = Object.values(networkInterfaces())
    .flat()
    .find((entry) => entry?.family === "IPv4" && !entry.internal)?.address;
  if (!address) throw new Error("This machine has no network address: start without --lan.");
  return address;
}

void main();

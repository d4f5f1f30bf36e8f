import { networkInterfaces } from "node:os";
import { freePort, start, stopTogether } from "./processes";

/**
 * Starts the sandbox and the app in development mode; Ctrl-C ends both.
 * With --lan a phone in the same network reaches them too.
 */
async function main() {
  stopTogether();
  const lan = process.argv.includes("--lan");
  const address = lan ? lanAddress() : "localhost";
  const host = lan ? "0.0.0.0" : "127.0.0.1";

  const sandboxPort = await freePort(4400, host);
  const appPort = await freePort(8081, "::");

  const sandbox = start("npx", [
    "tsx",
    "sandbox/main.ts",
    "--port",
    `${sandboxPort}`,
    "--host",
    host,
  ]);
  await answers(`http://127.0.0.1:${sandboxPort}/backend/health`, sandbox.ended);

  // The settings file names the sandbox's usual address; the environment wins over the file.
  const { loadSettings } = await import("../settings/load");
  loadSettings();
  const env = Object.fromEntries(
    Object.entries(process.env)
      .filter(([name]) => name.startsWith("EXPO_PUBLIC_"))
      .map(([name, value]: [string, string | undefined]) => [
        name,
        value?.replaceAll("http://localhost:4400", `http://${address}:${sandboxPort}`),
      ]),
  );
  const app = start(
    "npx",
    ["expo", "start", "--port", `${appPort}`, lan ? "--lan" : "--localhost"],
    {
      env: {
        ...env,
        BROWSER: "none",
        EXPO_OFFLINE: "1",
        EXPO_NO_TYPESCRIPT_SETUP: "1",
        EXPO_NO_TELEMETRY: "1",
      },
      onOutput: quiet,
    },
  );
  await answers(`http://localhost:${appPort}`, app.ended);

  console.log(`
  Zorvi is at   http://${address}:${appPort}
  Sign in as    ann@example.com; the code that is "mailed" appears here.
  ${lan ? "On a phone    open the development build and enter the address above.\n  " : ""}Ctrl-C ends everything.
`);
  await Promise.race([sandbox.ended, app.ended]);
  process.exit(1);
}

/** Hands on what a developer wants to read: warnings and errors, not the bundler's greeting. */
function quiet(text: string) {
  if (/error|warn|unable|failed|Bundled/i.test(text)) process.stdout.write(text);
}

async function answers(url: string, ended: Promise<number>) {
  let gone = false;
  void ended.then(() => (gone = true));
  for (const deadline = Date.now() + 60_000; Date.now() < deadline && !gone;) {
    if (
      await fetch(url).then(
        () => true,
        () => false,
      )
    )
      return;
    await new Promise((done) => setTimeout(done, 100));
  }
  console.error(`Nothing answers at ${url}; see the messages above.`);
  process.exit(1);
}

function lanAddress(): string {
  const address = Object.values(networkInterfaces())
    .flat()
    .find((entry) => entry?.family === "IPv4" && !entry.internal)?.address;
  if (!address) throw new Error("This machine is in no network: start without --lan.");
  return address;
}

void main();

import { loadSettings } from "../settings/load";
import { startSandbox } from "./server";

/** `npm run sandbox -- [--port N] [--host ADDRESS]` */
async function main() {
  loadSettings();
  const option = (name: string) => {
    const at = process.argv.indexOf(`--${name}`);
    return at < 0 ? undefined : process.argv[at + 1];
  };
  const sandbox = await startSandbox({
    port: Number(option("port") ?? 4400),
    host: option("host") ?? "127.0.0.1",
    log: (line) => console.log(`[sandbox] ${line}`),
  });
  console.log(`[sandbox] ready on ${sandbox.url}`);
  const stop = () => void sandbox.close().then(() => process.exit(0));
  process.once("SIGINT", stop);
  process.once("SIGTERM", stop);
}

main().catch((error: NodeJS.ErrnoException) => {
  console.error(
    error.code === "EADDRINUSE"
      ? "[sandbox] The port is taken: choose another with --port N."
      : error,
  );
  process.exit(1);
});

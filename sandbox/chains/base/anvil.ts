import { spawn } from "node:child_process";
import { createInterface } from "node:readline";

/**
 * Runs Anvil with a watchdog that kills it when its stdin closes. The operating system closes that
 * pipe however this process dies, so no Anvil is ever left behind.
 */
const guarded = `exec 3<&0; (cat <&3; kill -9 $$) > /dev/null 2>&1 & exec "$@" 3<&- < /dev/null`;

/** Starts an Anvil node that lives no longer than this process. */
export async function startAnvil(chainId: number, time: number) {
  // The package's own "anvil" is a script that would cost a second process and 100 ms.
  const binary = require.resolve(
    `@foundry-rs/anvil-${process.platform}-${process.arch === "x64" ? "amd64" : process.arch}/bin/anvil`,
  );
  const options = ["--host", "127.0.0.1", "--port", "0", "--chain-id", String(chainId)];
  options.push("--timestamp", String(Math.floor(time / 1000)));
  const anvil = spawn("sh", ["-c", guarded, "sh", binary, ...options], {
    stdio: ["pipe", "pipe", "inherit"],
    // Ctrl-C must not reach Anvil: the sandbox stops it after its own shutdown.
    detached: true,
  });
  const ended = new Promise<void>((done) => anvil.once("close", () => done()));
  const url = await new Promise<string>((done, fail) => {
    // Keep reading after this line, or Anvil would block on a full pipe.
    createInterface(anvil.stdout).on("line", (line) => {
      const [, address] = /^Listening on (.+)$/.exec(line) ?? [];
      if (address) done(`http://${address}`);
    });
    anvil.once("error", fail);
    void ended.then(() => fail(new Error("Anvil did not start")));
  });
  return {
    url,
    async stop() {
      anvil.kill("SIGKILL");
      await ended;
    },
  };
}

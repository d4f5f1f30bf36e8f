import { spawn } from "node:child_process";
import { createInterface } from "node:readline";

/**
 * Becomes the engine, and leaves a guard behind that ends it as soon as our end of its input closes:
 * the system closes it however this process dies.
 */
const guarded = `exec 3<&0; (cat <&3; kill -9 $$) > /dev/null 2>&1 & exec "$@" 3<&- < /dev/null`;

/** Starts an Ethereum node of our own, which lives no longer than this process. */
export async function startAnvil(chainId: number) {
  // The package's own "anvil" is a script that would cost a second process and 100 ms.
  const binary = require.resolve(
    `@foundry-rs/anvil-${process.platform}-${process.arch === "x64" ? "amd64" : process.arch}/bin/anvil`,
  );
  const options = ["--host", "127.0.0.1", "--port", "0", "--chain-id", String(chainId)];
  const engine = spawn("sh", ["-c", guarded, "sh", binary, ...options], {
    stdio: ["pipe", "pipe", "inherit"],
    // An interrupt at the terminal is for us alone: we end the engine when we have closed.
    detached: true,
  });
  const ended = new Promise<void>((done) => engine.once("close", () => done()));
  const url = await new Promise<string>((done, fail) => {
    // Reading goes on after this line, or the engine would stop at a full pipe.
    createInterface(engine.stdout).on("line", (line) => {
      const [, address] = /^Listening on (.+)$/.exec(line) ?? [];
      if (address) done(`http://${address}`);
    });
    engine.once("error", fail);
    void ended.then(() => fail(new Error("The Ethereum engine did not start")));
  });
  return {
    url,
    async stop() {
      engine.kill("SIGKILL");
      await ended;
    },
  };
}

import { spawn, type ChildProcess } from "node:child_process";
import { createServer } from "node:net";

const running = new Set<ChildProcess>();

export interface RunOptions {
  env?: Record<string, string | undefined>;
  /** Called with each piece of output; without it the output goes to the terminal. */
  onOutput?: (text: string) => void;
}

/** Starts a program in a process group of its own, so that whatever it starts ends with it. */
export function start(command: string, args: string[], { env, onOutput }: RunOptions = {}) {
  const child = spawn(command, args, {
    // Native projects that lie here for another deployment don't concern what these scripts start.
    env: { ZORVI_SETTINGS: "sandbox", ...process.env, ...env },
    detached: true,
    stdio: onOutput ? ["ignore", "pipe", "pipe"] : ["ignore", "inherit", "inherit"],
  });
  running.add(child);
  child.stdout?.on("data", (data: Buffer) => onOutput?.(data.toString()));
  child.stderr?.on("data", (data: Buffer) => onOutput?.(data.toString()));
  const ended = new Promise<number>((done) => {
    child.once("error", (error) => {
      onOutput?.(String(error));
      running.delete(child);
      done(1);
    });
    child.once("close", (code) => {
      running.delete(child);
      done(code ?? 1);
    });
  });
  return { child, ended };
}

/** The lines of a successful run that somebody should still see. */
export const warningsIn = (output: string) =>
  output.split("\n").filter((line) => line.startsWith("Warning: "));

export function stopAll() {
  for (const { pid } of running) {
    try {
      process.kill(-pid!, "SIGTERM");
    } catch {
      // The process has already exited.
    }
  }
}

/** Ends everything that was started when this process ends, however it ends. */
export function stopTogether() {
  process.once("exit", stopAll);
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) {
    process.once(signal, () => process.exit(130));
  }
}

/** The wanted port, or the next one that is free. */
export async function freePort(wanted: number, host = "127.0.0.1"): Promise<number> {
  const free = await new Promise<boolean>((done) => {
    const probe = createServer()
      .once("error", () => done(false))
      .listen(wanted, host, () => probe.close(() => done(true)));
  });
  return free ? wanted : freePort(wanted + 1, host);
}

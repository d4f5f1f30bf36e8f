import { runInThisContext } from "node:vm";
import { startSandbox, type Sandbox } from "../../../sandbox/server";

/** Where the settings of this machine say that the sandbox is. */
const settled = "http://localhost:4400";

/**
 * Starts a sandbox for the test file that calls it, outside of its tests, and leads the app's
 * requests there. What it gives is the running sandbox from the first `beforeAll` on:
 *
 *     const sandbox = useSandbox();
 *     test("…", async () => {
 *       const { people, use } = sandbox.world;
 *       await tokenManager.setCredentials(use(session).signIn(people[0]!));
 */
export function useSandbox(): Sandbox {
  const sandbox = {} as Sandbox;
  const before = globalThis.fetch;
  // The preset for screens puts a fetch in its place that reaches nobody; this is Node's own.
  const realFetch = runInThisContext("fetch") as typeof fetch;

  beforeAll(async () => {
    Object.assign(sandbox, await startSandbox());
    globalThis.fetch = (input, init) => {
      const url = input instanceof Request ? input.url : String(input);
      if (!url.startsWith(settled)) return realFetch(input, init);
      const there = url.replace(settled, sandbox.url);
      return realFetch(input instanceof Request ? new Request(there, input) : there, init);
    };
  });
  afterAll(async () => {
    globalThis.fetch = before;
    await sandbox.close();
  });
  return sandbox;
}

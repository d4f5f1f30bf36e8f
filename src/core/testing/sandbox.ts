import { setTimeout as realSleep } from "node:timers/promises";
import { runInThisContext } from "node:vm";
import { startSandbox, type Sandbox } from "../../../sandbox/server";

/** The sandbox URL in the test settings. Requests to it are redirected to this file's own sandbox. */
const configuredUrl = "http://localhost:4400";

/**
 * Starts a sandbox for the calling test file and routes the app's requests to it. Call it at the top
 * level. The returned object is filled in by the first `beforeAll`:
 *
 *     const sandbox = useSandbox();
 *     test("…", async () => {
 *       await signIn(sandbox, "ann");
 */
export function useSandbox(): Sandbox {
  const sandbox = {} as Sandbox;
  const originalFetch = globalThis.fetch;
  // The jest-expo preset replaces `fetch` with a stub, so Node's own is taken from the outer context.
  const realFetch = runInThisContext("fetch") as typeof fetch;
  const openRequests = new Set<Promise<Response>>();

  beforeAll(async () => {
    Object.assign(sandbox, await startSandbox());
    globalThis.fetch = (input, init) => {
      const url = input instanceof Request ? input.url : String(input);
      if (!url.startsWith(configuredUrl)) return realFetch(input, init);
      const redirected = url.replace(configuredUrl, sandbox.url);
      const reply = realFetch(
        input instanceof Request ? new Request(redirected, input) : redirected,
        init,
      );
      openRequests.add(reply);
      const close = () => openRequests.delete(reply);
      reply.then(close, close);
      return reply;
    };
  });
  afterAll(async () => {
    // A chain read that is cut off loads more code, and Jest fails a file that does so after its end.
    for (let waits = 0; openRequests.size > 0 && waits < 40; waits++) await realSleep(50);
    // A chain that is still starting needs the real `fetch`, and the sandbox waits for it before it closes.
    await sandbox.close();
    globalThis.fetch = originalFetch;
  });
  return sandbox;
}

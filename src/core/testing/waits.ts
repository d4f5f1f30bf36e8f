import type { Sandbox } from "../../../sandbox/server";
import { sleep } from "../async";

/** Waits for the app's next call of a JSON-RPC method. */
export async function untilAsked({ requests }: Sandbox, rpcMethod: string): Promise<void> {
  const before = requests.length;
  const isAsked = ({ body }: { body: unknown }) =>
    (body as { method?: string } | undefined)?.method === rpcMethod;
  while (!requests.slice(before).some(isAsked)) await sleep(10);
}

/**
 * Moves `Date.now()`, by default past the app's deadlines, without faking timers.
 * `jest.restoreAllMocks()` undoes it.
 */
export function runOutOfTime(milliseconds = 130_000) {
  const later = Date.now() + milliseconds;
  return jest.spyOn(Date, "now").mockReturnValue(later);
}

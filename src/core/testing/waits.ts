import type { Sandbox } from "../../../sandbox/server";
import { sleep } from "../async";

/** Waits until the app has called these JSON-RPC methods, in this order, counted from now. */
export async function untilAsked(
  { requests }: Sandbox,
  ...rpcMethods: [string, ...string[]]
): Promise<void> {
  let seen = requests.length;
  for (const rpcMethod of rpcMethods) {
    const isNext = ({ body }: { body: unknown }, index: number) =>
      index >= seen && (body as { method?: string } | undefined)?.method === rpcMethod;
    while (!requests.some(isNext)) await sleep(10);
    seen = requests.findIndex(isNext) + 1;
  }
}

/**
 * Moves `Date.now()`, by default past the app's deadlines, without faking timers.
 * `jest.restoreAllMocks()` undoes it.
 */
export function runOutOfTime(milliseconds = 130_000) {
  const later = Date.now() + milliseconds;
  return jest.spyOn(Date, "now").mockReturnValue(later);
}

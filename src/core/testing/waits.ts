import type { Sandbox } from "../../../sandbox/server";
import { sleep } from "../async";

/** Waits until the app next asks for a method of JSON-RPC. */
export async function untilAsked({ requests }: Sandbox, rpcMethod: string): Promise<void> {
  const before = requests.length;
  const isAsked = ({ body }: { body: unknown }) =>
    (body as { method?: string } | undefined)?.method === rpcMethod;
  while (!requests.slice(before).some(isAsked)) await sleep(10);
}

/** Ends the app's waits, while everything else takes its time. `jest.restoreAllMocks()` undoes it. */
export function runOutOfTime() {
  const later = Date.now() + 130_000;
  jest.spyOn(Date, "now").mockReturnValue(later);
}

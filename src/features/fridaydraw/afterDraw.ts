import { sleep } from "@/core/async";

/* In the first seconds after a draw, a replica may still answer as it did before. */

const READS = 6;
const WAIT_MS = 5000;

/** Asks for the user's standing until there is one, for half a minute at most. */
export async function readStanding<Standing>(
  signal: AbortSignal,
  read: () => Promise<Standing | null>,
) {
  for (let count = 1; ; count++) {
    const standing = await read();
    if (standing || count === READS || signal.aborted) return standing;
    await sleep(WAIT_MS);
  }
}

interface Winners {
  state: { data: { groups: unknown[] } | undefined; dataUpdateCount: number };
}

/** The `refetchInterval` of a list of winners that may be empty only because it was read too early. */
export const untilWinners = ({ state: { data, dataUpdateCount } }: Winners) =>
  data?.groups.length === 0 && dataUpdateCount < READS && WAIT_MS;

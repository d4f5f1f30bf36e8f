export const sleep = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Settles like the promise, or with the fallback when the time runs out first. */
export const withTimeout = <T, Fallback>(
  promise: Promise<T>,
  milliseconds: number,
  fallback: Fallback,
): Promise<T | Fallback> => Promise.race([promise, sleep(milliseconds).then(() => fallback)]);

/**
 * Aborts a request when the time runs out or `outer` aborts: on a dead connection a phone waits forever.
 * The time limit also holds for a request that ignores its signal.
 */
export async function abortAfter<Reply>(
  milliseconds: number,
  request: (signal: AbortSignal) => Promise<Reply>,
  outer?: AbortSignal,
): Promise<Reply> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  if (outer?.aborted) abort();
  outer?.addEventListener("abort", abort);

  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new Error("Request timeout"));
      abort();
    }, milliseconds);
  });
  try {
    return await Promise.race([timeout, request(controller.signal)]);
  } finally {
    clearTimeout(timer);
    outer?.removeEventListener("abort", abort);
  }
}

/**
 * Gives a function that runs what it is handed one after another, in the order asked for.
 * A failure reaches whoever asked, and stops nobody behind them.
 */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(work: () => Promise<Result>): Promise<Result> => {
    const run = last.then(work);
    last = run.catch(() => {});
    return run;
  };
}

/** What callers of a debounced function get when a later call, or `cancel`, took their turn. */
export class DebounceError extends Error {
  override name = "DebounceError";
}

/**
 * Runs the function once calls have paused for the wait, with the arguments of the last one.
 * Every earlier caller is refused, also one whose run is still under way.
 */
export function debounceAsync<Args extends unknown[], Result>(
  run: (...args: Args) => Promise<Result>,
  wait: number,
) {
  let current: { timer: ReturnType<typeof setTimeout>; refuse(reason: Error): void } | undefined;

  const stop = (reason: string) => {
    clearTimeout(current?.timer);
    current?.refuse(new DebounceError(reason));
    current = undefined;
  };

  const debounced = (...args: Args): Promise<Result> => {
    stop("debounced");
    return new Promise<Result>((resolve, refuse) => {
      const call = {
        refuse,
        timer: setTimeout(() => {
          // Inside a promise, so that a function that throws at once refuses its caller too.
          new Promise<Result>((settle) => settle(run(...args)))
            .then(resolve, refuse)
            .finally(() => {
              if (current === call) current = undefined;
            });
        }, wait),
      };
      current = call;
    });
  };
  return Object.assign(debounced, { cancel: () => stop("cancelled") });
}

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
 * Repeats a request that got no reply, as when a phone changes its network or uses a connection that the server has
 * closed. Only for requests that do no harm if they arrive twice. After some seconds the failure stands.
 */
export async function repeatIfLost<Reply>(request: () => Promise<Reply>): Promise<Reply> {
  const startedAt = Date.now();
  for (let pause = 200; ; pause *= 2) {
    try {
      return await request();
    } catch (error) {
      if (Date.now() - startedAt + pause > 3000) throw error;
      await sleep(pause);
    }
  }
}

/**
 * Returns a function that runs tasks one at a time, in order. A failed task rejects its own promise
 * and does not stop the later ones.
 */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(work: () => Promise<Result>): Promise<Result> => {
    const run = last.then(work);
    last = run.catch(() => {});
    return run;
  };
}

/** Like `createQueue`, with a queue for each key. Tasks of different keys run side by side. */
export function createKeyedQueue() {
  const queues = new Map<string, ReturnType<typeof createQueue>>();
  return <Result>(key: string, work: () => Promise<Result>): Promise<Result> => {
    const enqueue = queues.get(key) ?? createQueue();
    queues.set(key, enqueue);
    return enqueue(work);
  };
}

/** The rejection of a debounced call that a later call or `cancel` has superseded. */
export class DebounceError extends Error {
  override name = "DebounceError";
}

/**
 * Debounces an async function: it runs once, with the last call's arguments. Every earlier call
 * rejects with a `DebounceError`, even if it is already running.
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
          // The promise turns a synchronous throw into a rejection.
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

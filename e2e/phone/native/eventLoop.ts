import { callHost, engine, guarded, reportCrash } from "./host";

// The engine's own `setTimeout` ignores the delay, so Node keeps the time.
const active = new Set<number>();
let lastId = 0;

const timer =
  (repeats: boolean) =>
  (callback: (...args: unknown[]) => void, delay = 0, ...args: unknown[]) => {
    const id = ++lastId;
    const wait = () => void callHost("sleep", delay).then(fire);
    function fire() {
      if (!active.has(id)) return;
      if (repeats) wait();
      else active.delete(id);
      guarded(() => callback(...args));
    }
    active.add(id);
    wait();
    return id;
  };

export const later = timer(false);
export const cancel = (id: number) => void active.delete(id);

const startedAt = Date.now();
export const now = () => Date.now() - startedAt;

/** Twenty frames a second are enough to end animations, and leave the processor to the screens. */
const frameLength = 50;

Object.assign(engine, {
  setTimeout: later,
  setInterval: timer(true),
  requestAnimationFrame: (callback: (time: number) => void) =>
    later(() => callback(now()), frameLength),
  clearTimeout: cancel,
  clearInterval: cancel,
  cancelAnimationFrame: cancel,
  nativePerformanceNow: now,
});

// Hermes 0.12 calls `Promise._l` when a promise gets a handler and `Promise._m` when it is rejected.
// Sentry would take both over, and tell nobody here.
const handled = new WeakSet<object>();
const hooks = {
  _l: (promise: object) => void handled.add(promise),
  _m(promise: object, error: unknown) {
    // Node looks through the log for the engine's own errors, also for those that the app catches.
    if (error instanceof TypeError || error instanceof ReferenceError) {
      void callHost("log", error.stack ?? error.message);
    }
    if (!handled.has(promise)) later(() => handled.has(promise) || reportCrash(error), 100);
  },
};
for (const [name, hook] of Object.entries(hooks)) {
  Object.defineProperty(Promise, name, { get: () => hook, set() {} });
}

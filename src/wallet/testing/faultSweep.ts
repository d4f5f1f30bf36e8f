import { setTimeout as realSleep } from "node:timers/promises";

/** What happens to one request of a flow. After "offline" all requests fail for four minutes. */
export const faults = ["dropped", "reply lost", "hangs", "offline", "app closed"] as const;
export type Fault = (typeof faults)[number];

const never = new Promise<never>(() => {});

/**
 * Runs the app's code on fake timers and breaks one of its requests. Time jumps ahead whenever no
 * request is under way, so minutes of waiting take milliseconds. Call it after `useSandbox`.
 */
export function useFaultyNetwork() {
  let sandboxFetch: typeof fetch;
  let state = { names: [] as string[], offlineUntil: 0, isClosed: false };
  let planned: { request: string; fault: Fault } | undefined;
  const hanging: Request[] = [];
  let underWay = 0;
  let appStarts = 0;

  async function forward(request: Request) {
    underWay++;
    try {
      const response = await sandboxFetch(request);
      return new Response(await response.text(), response);
    } finally {
      underWay--;
    }
  }

  async function faultyFetch(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
    // The sandbox runs in this process, and its own requests to the Base node are not the app's.
    const target = input instanceof Request ? input.url : String(input);
    if (new URL(target).hostname === "127.0.0.1") return sandboxFetch(input, init);
    const appStart = appStarts;
    const original = new Request(input, init);
    const { url, method, headers, signal } = original;
    const body = (await original.text()) || null;
    const request = new Request(url, { method, headers, body });
    const name = nameOf(request, body);
    const count = state.names.filter((other) => other.startsWith(`${name} #`)).length;
    state.names.push(`${name} #${count + 1}`);
    const fault = planned?.request === state.names.at(-1) ? planned?.fault : undefined;

    if (fault === "app closed") {
      // The closed app never wakes up again, but its last request still arrives.
      appStarts++;
      state.isClosed = true;
      // Clearing the timers also resets the fake clock.
      const now = Date.now();
      jest.clearAllTimers();
      jest.setSystemTime(now);
      setTimeout(() => void forward(request), 25_000);
      return never;
    }
    if (fault === "dropped" || Date.now() < state.offlineUntil) throw new TypeError("fetch failed");
    const response = await forward(request);
    if (appStart !== appStarts) return never;
    if (fault === "offline") state.offlineUntil = Date.now() + 240_000;
    if (fault === "reply lost" || fault === "offline") throw new TypeError("fetch failed");
    if (fault !== "hangs") return response;
    return new Promise((_, reject) => {
      if (signal.aborted) reject(signal.reason as Error);
      // Node cuts a request's signal off from its source once the request is garbage collected.
      signal.addEventListener("abort", () => reject(original.signal.reason as Error));
      hanging.push(original);
    });
  }

  beforeAll(() => {
    sandboxFetch = globalThis.fetch;
    globalThis.fetch = faultyFetch;
    jest.useFakeTimers({
      doNotFake: ["nextTick", "setImmediate", "queueMicrotask", "performance", "hrtime"],
    });
  });
  afterAll(() => void jest.useRealTimers());

  /** Lets time pass until the work is done or the app is closed, which gives undefined. */
  async function run<Result>(work: Promise<Result>): Promise<Result | undefined> {
    let isDone = false;
    const finish = () => (isDone = true);
    work.then(finish, finish);
    const deadline = Date.now() + 30 * 60_000;
    const wasClosed = state.isClosed;
    while (!isDone) {
      if (state.isClosed !== wasClosed) return undefined;
      if (Date.now() > deadline) throw new Error("The user is still waiting after 30 minutes");
      await realSleep(2);
      if (isDone || state.isClosed !== wasClosed) continue;
      jest.advanceTimersByTime(underWay > 0 ? 2 : 500);
    }
    return work;
  }

  return {
    run,
    wait: (milliseconds: number) => run(new Promise((done) => setTimeout(done, milliseconds))),
    /** Starts counting requests anew. `request` is one of `requests()`. */
    plan(next?: { request: string; fault: Fault }) {
      planned = next;
      state = { names: [], offlineUntil: 0, isClosed: false };
    },
    /** Such as "eth_sendUserOperation #1" or "POST plans #1". */
    requests: () => state.names,
    wasAppClosed: () => state.isClosed,
  };
}

function nameOf({ method, url }: Request, body: string | null) {
  const rpcMethod = /"method":"(\w+)"/.exec(body ?? "")?.[1];
  const path = new URL(url).pathname.replace(/\/[\da-f-]{36}$/, "/plan");
  return rpcMethod ?? `${method} ${path.split("/").at(-1)}`;
}

/** These hold what survives a restart, or are too slow to load again. */
const lasting = [
  "@/core/api/client",
  "@/core/clock",
  "@/core/keys/evmAccount",
  "@/core/keys/keyService",
  "@/core/keys/solanaSigner",
  "@/core/logger",
  "@/core/session/tokenManager",
  "@/core/store",
  "@/core/testing/signIn",
  "@/device/keyValueStore",
  "@/i18n/i18n",
  "@/ui/toast/toast",
  "@/wallet/libraries",
  "react",
  "zod",
].map((name) => [name, jest.requireActual<object>(name)] as const);

/**
 * Loads modules as a restarted app would: with the device's storage, but nothing in memory. Another
 * phone of the same user has a storage of its own.
 */
export function afterRestart<Modules>(
  load: () => Modules,
  { onAnotherPhone = false } = {},
): Modules {
  for (const [name, module] of lasting) jest.doMock(name, () => module);
  if (onAnotherPhone) jest.dontMock("@/device/keyValueStore");
  let modules: Modules;
  jest.isolateModules(() => void (modules = load()));
  return modules!;
}

/**
 * The requests to break. `FAULT_SWEEP=all` takes every request that an undisturbed run makes, which
 * takes minutes; by default only the given ones are taken.
 */
export const requestsToBreak = (critical: string[], undisturbed: string[]) =>
  process.env.FAULT_SWEEP === "all" ? undisturbed : critical;

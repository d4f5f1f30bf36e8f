import type { Network } from "./chains/networks";
import { createClock, type Clock } from "./clock";
import type { Controls } from "./control/actions";
import { createEvents, type Events } from "./events";
import { people, type Person } from "./people";

/** One request as a handler sees it: path values decoded, a JSON body parsed. */
export interface Call {
  method: string;
  path: string;
  params: Record<string, string>;
  query: URLSearchParams;
  headers: Record<string, string>;
  body: any;
  bytes: Buffer;
}

/** What the sandbox remembers of a request. */
export interface SeenRequest {
  method: string;
  path: string;
  query: string;
  headers: Record<string, string>;
  body: unknown;
}

/** Returns a `Reply`, or a value that is sent as JSON with status 200. */
export type Handler = (call: Call) => unknown;

/** A reply with its own status, body and headers. */
export class Reply {
  constructor(
    readonly status: number,
    readonly body: unknown,
    readonly headers: Record<string, string> = {},
  ) {}
}

/** Thrown by a handler to refuse a request. It is sent as the backend's error body. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly errorCode?: string,
    readonly details?: unknown,
  ) {
    super(message);
  }
}

/** The backend's envelope of a successful reply. */
export const ok = (data?: unknown) => ({ success: true, data });

export interface Routes {
  [methodAndPath: `${"GET" | "POST" | "PUT" | "PATCH" | "DELETE"} /${string}`]: Handler;
}

/** A service's routes and hooks. Any other member is for other services and tests to call. */
export interface Service {
  routes?: Routes;
  /** Its section on the /control page. */
  controls?: Controls;
  /** Runs before every request. If it returns a reply, that is sent and the handler is skipped. */
  before?(call: Call): Reply | undefined;
  /** Called once when the sandbox closes. */
  close?(): void | Promise<void>;
}

export type ServiceFactory<S extends object> = (world: World) => S;

/** The state that all services share. Every sandbox has its own world. */
export interface World {
  clock: Clock;
  events: Events;
  /** Whether the backend works with test nets or main nets. */
  network: Network;
  people: Person[];
  /** Prints a line in the terminal, such as a mailed code. */
  log(line: string): void;
  /** This world's instance of a service, created on first use. */
  use<S extends object>(factory: ServiceFactory<S>): S;
  services(): Service[];
  /** Starts a task that nobody awaits. The next request waits for it, and a failure is logged. */
  background(task: () => unknown): void;
  /** Resolves when all background tasks and event listeners have finished. */
  settled(): Promise<void>;
}

export function createWorld(log: (line: string) => void, network: Network): World {
  const instances = new Map<unknown, object>();
  const tasks = new Set<Promise<unknown>>();

  function background(task: () => unknown) {
    const running = (async () => task())()
      .catch((error: Error) => log(`A background task failed: ${error.stack}`))
      .finally(() => tasks.delete(running));
    tasks.add(running);
  }

  const world: World = {
    clock: createClock(),
    events: createEvents(background),
    network,
    people: structuredClone(people),
    log,
    use<S extends object>(factory: ServiceFactory<S>): S {
      let service = instances.get(factory) as S | undefined;
      if (!service) instances.set(factory, (service = factory(world)));
      return service;
    },
    services: () => [...instances.values()],
    background,
    async settled() {
      while (tasks.size > 0) await Promise.all(tasks);
    },
  };
  return world;
}

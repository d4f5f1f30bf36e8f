import type { Network } from "./chains/networks";
import { createClock, type Clock } from "./clock";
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

/** What a handler answers: a plain value is sent as JSON with status 200. */
export type Handler = (call: Call) => unknown;

/** A reply that is more than a JSON value with status 200. */
export class Reply {
  constructor(
    readonly status: number,
    readonly body: unknown,
    readonly headers: Record<string, string> = {},
  ) {}
}

/** Thrown by a handler that refuses; it becomes the backend's error body. */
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

/** What a service hands to the frame: its routes, and whatever other services may call. */
export interface Service {
  routes?: Routes;
  /** Asked before every request; what it answers is sent in place of the handler's reply. */
  before?(call: Call): Reply | undefined;
  /** Called once when the sandbox closes. */
  close?(): void | Promise<void>;
}

export type ServiceFactory<S extends Service> = (world: World) => S;

/** The state that all services share. Every sandbox has a world of its own. */
export interface World {
  clock: Clock;
  /** Which chains its backend works with. */
  network: Network;
  people: Person[];
  /** Prints a line for the person at the terminal: a mailed code, a push message. */
  say(line: string): void;
  /** The one instance of another service in this world, made on first use. */
  use<S extends Service>(factory: ServiceFactory<S>): S;
}

export function createWorld(
  say: (line: string) => void,
  network: Network,
): World & { services(): Service[] } {
  const made = new Map<ServiceFactory<Service>, Service>();
  const world: World & { services(): Service[] } = {
    clock: createClock(),
    network,
    people: structuredClone(people),
    say,
    use<S extends Service>(factory: ServiceFactory<S>): S {
      let service = made.get(factory) as S | undefined;
      if (!service) made.set(factory, (service = factory(world)));
      return service;
    },
    services: () => [...made.values()],
  };
  return world;
}

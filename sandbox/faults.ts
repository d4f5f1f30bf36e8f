/** A failure that a test injects into the next matching requests. */
export interface Fault {
  /** A path, or a prefix followed by "*". */
  path: string;
  method?: string;
  /** Matches only JSON-RPC requests for this method. */
  rpcMethod?: string;
  /** How many requests it hits; 1 when absent. */
  times?: number;
  delay?: number;
  until?: Promise<void>;
  status?: number;
  /** The body sent as it is; an object goes out as JSON. Absent with a status: an empty body. */
  body?: unknown;
  contentType?: string;
  /** Drops the connection before the handler runs, or after it so that only the reply is lost. */
  drop?: "request" | "reply";
  /**
   * Handles the request twice and sends the second reply, as when a client silently retries a
   * broken connection.
   */
  repeat?: boolean;
}

export function createFaults() {
  let faults: Fault[] = [];
  const add = (fault: Fault) => void faults.push({ times: 1, ...fault });
  return {
    add,
    /**
     * Adds a fault whose requests wait until the returned function is called. A test can so see what the app
     * shows meanwhile, however slow the machine is.
     */
    hold(fault: Fault) {
      let release!: () => void;
      add({ ...fault, until: new Promise((done) => (release = done)) });
      return release;
    },
    clear() {
      faults = [];
    },
    take(method: string, path: string, body?: any): Fault | undefined {
      const hit = faults.find(
        (fault) =>
          (!fault.method || fault.method === method) &&
          (!fault.rpcMethod || fault.rpcMethod === body?.method) &&
          (fault.path.endsWith("*")
            ? path.startsWith(fault.path.slice(0, -1))
            : path === fault.path),
      );
      if (hit && --hit.times! <= 0) faults = faults.filter((fault) => fault !== hit);
      return hit;
    },
  };
}

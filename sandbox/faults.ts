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
  return {
    add(fault: Fault) {
      faults.push({ times: 1, ...fault });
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

/** What a test asks to happen to the next matching requests instead of, or after, the real handler. */
export interface Fault {
  /** A path, or the beginning of one followed by "*". */
  path: string;
  method?: string;
  /** The method that a JSON-RPC request asks for, where one path answers many. */
  rpcMethod?: string;
  /** How many requests it hits; 1 when absent. */
  times?: number;
  delay?: number;
  status?: number;
  /** The body sent as it is; an object goes out as JSON. Absent with a status: an empty body. */
  body?: unknown;
  contentType?: string;
  /** Cuts the connection: before the service has acted, or after it, so that only the reply is lost. */
  drop?: "request" | "reply";
  /** Browsers and phones repeat a request whose connection broke by themselves, and see only the second answer. */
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

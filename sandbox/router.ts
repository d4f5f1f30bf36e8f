import type { Handler, Routes } from "./world";

export interface Match {
  handler: Handler;
  params: Record<string, string>;
}

/** Finds the handler of a request. In a route, ":name" takes one segment and a last "*" takes the rest. */
export function createRouter() {
  const routes: { method: string; segments: string[]; handler: Handler }[] = [];
  return {
    add(table: Routes) {
      for (const [key, handler] of Object.entries(table)) {
        const [method = "", path = ""] = key.split(" ");
        const segments = path.split("/");
        if (routes.some((r) => r.method === method && r.segments.join("/") === path)) {
          throw new Error(`Two services answer ${key}`);
        }
        routes.push({ method, segments, handler });
      }
      // Fixed segments take precedence over placeholders, and placeholders over "*".
      const weight = (s: string) => (s === "*" ? 2 : s.startsWith(":") ? 1 : 0);
      const order = (segments: string[]) => segments.map(weight).join("") + "3";
      routes.sort((a, b) => order(a.segments).localeCompare(order(b.segments)));
    },
    find(method: string, path: string): Match | undefined {
      const parts = path.split("/");
      for (const { method: own, segments, handler } of routes) {
        const open = segments.at(-1) === "*";
        if (
          own !== method ||
          (open ? parts.length < segments.length : parts.length !== segments.length)
        ) {
          continue;
        }
        const params: Record<string, string> = {};
        const fits = segments.every((segment, i) => {
          if (segment === "*") return true;
          if (!segment.startsWith(":")) return segment === parts[i];
          params[segment.slice(1)] = decodeURIComponent(parts[i]!);
          return true;
        });
        if (fits) return { handler, params };
      }
      return undefined;
    },
  };
}

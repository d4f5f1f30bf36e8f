import createClient, { type Middleware } from "openapi-fetch";
import { abortAfter } from "../async";
import { configManager } from "../config";
import { BACKEND_API_URL, UPLOAD_TIMEOUT_MS } from "../constants";
import type { Arguments, Method, OptionsOf, PathOf, ReplyOf } from "./endpoints";
import type { ApiFailure } from "./errors";

/** The result of a call. `error` is set exactly when the status is not 2xx. */
export type ApiResult<Body> =
  | { data: Body; error?: undefined; response: Response }
  | { data?: undefined; error: ApiFailure; response: Response };

export type RestClient = {
  /** Rejects only when no reply arrived, or none within the time limit. */
  [M in Method]: <Path extends PathOf<M>>(
    path: Path,
    ...options: Arguments<OptionsOf<M, Path>>
  ) => Promise<ApiResult<ReplyOf<M, Path>>>;
};

interface CallOptions {
  params?: { path?: object };
  body?: unknown;
  signal?: AbortSignal;
  timeout?: number;
}

const defaultTimeout = (body: unknown) =>
  body instanceof FormData ? UPLOAD_TIMEOUT_MS : configManager.getConfig().api.timeout;

const basePath = BACKEND_API_URL ? new URL(BACKEND_API_URL).pathname.replace(/\/$/, "") : "";

/** A request's path without the base URL's prefix. */
export const pathOf = ({ url }: Pick<Request, "url">) =>
  new URL(url).pathname.slice(basePath.length);

/**
 * Fills a path template, encoding each value as one segment. Values can come from links and QR
 * codes, so "." and ".." are rejected: they would send the user's token to another endpoint.
 */
export function fillPath(template: string, values: object = {}): string {
  return template.replace(/\{([^{}]+)\}/g, (_, name: string) => {
    const value = (values as Record<string, unknown>)[name];
    const text = typeof value === "string" || typeof value === "number" ? String(value) : "";
    if (text === "" || text === "." || text === "..") {
      throw new Error(`"${text}" can't stand for {${name}} in ${template}`);
    }
    return encodeURIComponent(text);
  });
}

/**
 * Creates an openapi-fetch client for the backend. Request middleware runs in the given order,
 * response and error middleware in reverse. Middleware that changes nothing must return undefined:
 * on a phone a response is not an instance of the global `Response`, and openapi-fetch would reject
 * it.
 */
export function createRestClient(
  handlers: Middleware[],
  headers: Record<string, string> = {},
): RestClient {
  if (!BACKEND_API_URL) throw new Error("App BACKEND_API_URL not defined");
  const client = createClient<Record<string, Record<Lowercase<Method>, object>>>({
    baseUrl: BACKEND_API_URL,
    // `fetch` is looked up on every call because Sentry and the tests replace it.
    fetch: (request) => globalThis.fetch(request),
    headers,
  });
  client.use(...handlers);

  const caller =
    (method: Lowercase<Method>) =>
    async (
      template: string,
      { timeout, ...options }: CallOptions = {},
    ): Promise<ApiResult<unknown>> => {
      const path = fillPath(template, options.params?.path);
      const { data, error, response } = await abortAfter(
        timeout ?? defaultTimeout(options.body),
        (signal) => client.request(method, path, { ...options, signal } as Record<string, unknown>),
        options.signal,
      );
      if (response.ok) return { data, response };
      // An empty body comes from a gateway, not from the backend, and `error` must still be set.
      const failure = error || response.statusText || "Request failed";
      return { error: failure as ApiFailure, response };
    };

  return {
    GET: caller("get"),
    POST: caller("post"),
    PUT: caller("put"),
    PATCH: caller("patch"),
    DELETE: caller("delete"),
  } as RestClient;
}

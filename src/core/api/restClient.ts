import createClient, { type Middleware } from "openapi-fetch";
import { abortAfter } from "../async";
import { configManager } from "../config";
import { BACKEND_API_URL, UPLOAD_TIMEOUT_MS } from "../constants";
import type { Arguments, Method, OptionsOf, PathOf, ReplyOf } from "./endpoints";
import type { ApiFailure } from "./errors";

/** What every call gives. It has failed exactly when `error` is there: when the status is not 2xx. */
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

/** A request's path as the backend knows it, without whatever the base address puts before it. */
export const pathOf = ({ url }: Pick<Request, "url">) =>
  new URL(url).pathname.slice(basePath.length);

/**
 * Puts the values into a path, each as one segment. They come from links and QR codes too, and one
 * that reads as a way up ("..", which address parsers also see in "%2e%2e") would turn the call,
 * with the user's token on it, into another one.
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
 * A client on the backend's base address. The handlers' request steps run in the order given, their
 * response and error steps in reverse order. A step that changes nothing returns nothing: a phone's
 * replies are not made by the global `Response`, so the client would refuse them.
 */
export function createRestClient(
  handlers: Middleware[],
  headers: Record<string, string> = {},
): RestClient {
  if (!BACKEND_API_URL) throw new Error("App BACKEND_API_URL not defined");
  const client = createClient<Record<string, Record<Lowercase<Method>, object>>>({
    baseUrl: BACKEND_API_URL,
    // Looked up at each call, because crash reports and tests put their own in its place.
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
      // A gateway may answer 502 without a word; a caller that looks at `error` must still see it.
      const failure = error || {
        code: response.status,
        message: response.statusText || "Request failed",
      };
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

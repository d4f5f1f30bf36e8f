import { readdirSync, readFileSync } from "node:fs";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { networkOfAppEnv, type Network } from "./chains/networks";
import { controlRoutes } from "./control/page";
import { runAction } from "./control/runAction";
import { createFaults, type Fault } from "./faults";
import { createLag, type Lag } from "./lag";
import { createRouter } from "./router";
import {
  createWorld,
  Refusal,
  Reply,
  type Call,
  type SeenRequest,
  type ServiceFactory,
  type Service,
} from "./world";

export interface SandboxOptions {
  /** 0, the default, takes a free port. */
  port?: number;
  /** Defaults to the loopback address. */
  host?: string;
  log?: (line: string) => void;
  /** Defaults to the network of the app's environment. */
  network?: Network;
}

export type Sandbox = Awaited<ReturnType<typeof startSandbox>>;

const servicesFolder = join(__dirname, "services");

let factories: ServiceFactory<Service>[] | undefined;

/**
 * Every file under the services folder with a default export is a service. Other files are not
 * loaded here, so they may import slow libraries.
 */
const findFactories = () =>
  readdirSync(servicesFolder, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".ts") && !file.endsWith(".test.ts"))
    .sort()
    .map((file) => join(servicesFolder, file))
    .filter((file) => /^export default /m.test(readFileSync(file, "utf8")))
    .map((file) => require(file).default as ServiceFactory<Service>);

export async function startSandbox({
  port = 0,
  host = "127.0.0.1",
  log = () => {},
  network = networkOfAppEnv(),
}: SandboxOptions = {}) {
  const world = createWorld(log, network);
  const faults = createFaults();
  const router = createRouter();
  const requests: SeenRequest[] = [];
  const lag = createLag(world, requests, handle);

  router.add({
    "POST /control/fault": ({ body }) => (faults.add(body as Fault), {}),
    "DELETE /control/fault": () => (faults.clear(), {}),
    "POST /control/lag": ({ body }) => (lag.set(body as Lag), {}),
    "DELETE /control/lag": () => (lag.set(), {}),
    "GET /control/requests": () => requests,
    "DELETE /control/requests": () => ((requests.length = 0), {}),
    ...controlRoutes(world),
  });
  for (const factory of (factories ??= findFactories()))
    router.add(world.use(factory).routes ?? {});

  async function answer(request: IncomingMessage, response: ServerResponse) {
    const url = new URL(request.url ?? "/", "http://sandbox");
    const method = request.method ?? "GET";
    const headers = Object.fromEntries(
      Object.entries(request.headers).map(([name, value]) => [name, String(value)]),
    );
    // Node would send this machine's time, which isn't the sandbox's.
    response.setHeader("date", new Date(world.clock.now()).toUTCString());
    response.setHeader("access-control-allow-origin", "*");
    response.setHeader("access-control-expose-headers", "*");
    if (method === "OPTIONS") {
      // "*" would not cover "authorization", so the requested headers are echoed.
      response.setHeader(
        "access-control-allow-headers",
        headers["access-control-request-headers"] ?? "",
      );
      response.setHeader("access-control-allow-methods", "GET, POST, PUT, PATCH, DELETE");
      response.setHeader("access-control-max-age", "600");
      return response.writeHead(204).end();
    }

    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk as Buffer);
    const bytes = Buffer.concat(chunks);
    const body = parse(bytes, headers["content-type"]);
    const control = url.pathname.startsWith("/control");
    if (!control) {
      requests.push({ method, path: url.pathname, query: url.search, headers, body });
    }

    const fault = control ? undefined : faults.take(method, url.pathname, body);
    if (fault?.delay) await new Promise((done) => setTimeout(done, fault.delay));
    await fault?.until;
    if (fault?.drop === "request") return request.socket.destroy();
    if (fault?.status !== undefined) {
      return send(
        response,
        new Reply(
          fault.status,
          fault.body,
          fault.contentType ? { "content-type": fault.contentType } : {},
        ),
      );
    }

    const call = {
      method,
      path: url.pathname,
      params: {},
      query: url.searchParams,
      headers,
      body,
      bytes,
    };
    if (fault?.repeat) await lag.answer(call);
    const reply = await lag.answer(call);
    if (fault?.drop === "reply") return request.socket.destroy();
    return send(response, reply);
  }

  async function handle(call: Call): Promise<Reply> {
    await world.settled();
    for (const service of world.services()) {
      const reply = service.before?.(call);
      if (reply) return reply;
    }
    const match = router.find(call.method, call.path);
    if (!match) return refused(new Refusal(404, `Nothing answers ${call.method} ${call.path}`));
    try {
      const result = await match.handler({ ...call, params: match.params });
      return result instanceof Reply ? result : new Reply(200, result);
    } catch (error) {
      if (error instanceof Refusal) return refused(error);
      log(`${call.method} ${call.path} failed: ${String((error as Error)?.stack ?? error)}`);
      return refused(new Refusal(500, "Internal server error"));
    }
  }

  const server = createServer((request, response) => {
    answer(request, response).catch((error) => {
      log(String(error));
      response.destroy();
    });
  });
  // A client that was busy for seconds would send its next request on a connection that is just being closed.
  server.keepAliveTimeout = 0;
  await new Promise<void>((done, fail) => {
    server.once("error", fail);
    server.listen(port, host, done);
  });

  return {
    port: (server.address() as AddressInfo).port,
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    world,
    requests,
    fault: faults.add,
    hold: faults.hold,
    clearFaults: faults.clear,
    lag: lag.set,
    /** Runs an action of the /control page by its label. */
    control: (label: string, values?: Record<string, string>) => runAction(world, label, values),
    async close() {
      await world.settled();
      for (const service of world.services()) await service.close?.();
      const closed = new Promise((done) => server.close(done));
      server.closeAllConnections();
      await closed;
    },
  };
}

function parse(bytes: Buffer, contentType = ""): unknown {
  if (bytes.length === 0 || !contentType.includes("json")) return undefined;
  try {
    return JSON.parse(bytes.toString("utf8"));
  } catch {
    return undefined;
  }
}

const refused = ({ status, message, errorCode, details }: Refusal) =>
  new Reply(status, { success: false, code: status, message, errorCode, details });

function send(response: ServerResponse, { status, body, headers }: Reply) {
  const text = typeof body === "string" || body instanceof Uint8Array;
  if (body !== undefined) {
    response.setHeader("content-type", text ? "text/plain; charset=utf-8" : "application/json");
  }
  for (const [name, value] of Object.entries(headers)) response.setHeader(name, value);
  response.writeHead(status);
  response.end(body === undefined ? undefined : text ? body : JSON.stringify(body));
}

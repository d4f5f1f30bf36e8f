import { readFile } from "node:fs/promises";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, join, resolve } from "node:path";
import {
  chromium,
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  type Page,
} from "playwright-core";
import { startSandbox, type Sandbox } from "../sandbox/server";

const types: Record<string, string> = {
  ".css": "text/css",
  ".html": "text/html",
  ".ico": "image/x-icon",
  ".js": "text/javascript",
  ".json": "application/json",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".ttf": "font/ttf",
};

/** A script that puts a page's `Date` ahead of the real time. Running it again replaces the offset. */
const shiftDate = (offset: number) => `
  globalThis.RealDate ??= Date;
  globalThis.clockOffset = ${offset};
  globalThis.shiftedNow ??= () => RealDate.now() + clockOffset;
  if (Date === RealDate) {
    globalThis.Date = new Proxy(RealDate, {
      construct: (target, args, newTarget) =>
        Reflect.construct(target, args.length > 0 ? args : [shiftedNow()], newTarget),
      get: (target, key) => (key === "now" ? shiftedNow : target[key]),
    });
  }
  undefined;`;

export interface RunningApp {
  sandbox: Sandbox;
  url: string;
  /**
   * Opens a page with empty storage. The offer to turn on biometrics after the first sign-in is
   * already declined, unless `biometrics` is true.
   */
  newPhone(options?: { locale?: string; biometrics?: boolean }): Promise<Page>;
  /** The same in a computer's window, which is wider than the app and has no touch. */
  newComputer(): Promise<Page>;
  /** Moves the sandbox's clock and `Date` on every phone. Timers keep running in real time. */
  advanceClock(milliseconds: number): Promise<void>;
  setClock(time: number): Promise<void>;
  close(): Promise<void>;
}

/** The built app in a browser, with a sandbox of its own. `npm test` builds it; WEB_BUILD names the folder. */
export async function openApp({ camera = false } = {}): Promise<RunningApp> {
  const build = resolve(process.env.WEB_BUILD ?? "dist/journeys");
  const index = await readFile(join(build, "index.html"));
  const server = createServer((request, response) => {
    const path = decodeURIComponent(new URL(request.url ?? "/", "http://app").pathname);
    const file = join(build, path);
    readFile(file).then(
      (body) => response.writeHead(200, { "content-type": types[extname(file)] ?? "" }).end(body),
      // Any path that is not a file is a route of the app.
      () => response.writeHead(200, { "content-type": "text/html" }).end(index),
    );
  });
  await new Promise<void>((done) => server.listen(0, "127.0.0.1", done));

  const sandbox = await startSandbox();
  let browser: Browser;
  try {
    browser = await chromium.launch({
      executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
      args: [
        "--disable-background-networking",
        // The build has the sandbox's default port baked in, so map it to this sandbox.
        `--host-resolver-rules=MAP localhost:4400 127.0.0.1:${sandbox.port}`,
        // Chromium then has a camera that films a test pattern, and its user allows every request for it.
        ...(camera ? ["--use-fake-device-for-media-stream", "--use-fake-ui-for-media-stream"] : []),
      ],
    });
  } catch (error) {
    await sandbox.close();
    server.close();
    throw error;
  }
  const url = `http://localhost:${(server.address() as AddressInfo).port}`;
  const { clock, settled } = sandbox.world;

  async function syncClock(context: BrowserContext) {
    const script = shiftDate(clock.now() - Date.now());
    await context.addInitScript(script);
    await Promise.all(context.pages().map((page) => page.evaluate(script)));
  }

  async function openPage(device: BrowserContextOptions, biometrics = false) {
    const context = await browser.newContext({ baseURL: url, ...device });
    if (!biometrics) {
      await context.addInitScript(() => {
        localStorage["zorvi.biometric_settings"] ??= '{"enabled":false,"dismissed":true}';
      });
    }
    await syncClock(context);
    return context.newPage();
  }

  async function setClock(time: number) {
    clock.set(time);
    await Promise.all([settled(), ...browser.contexts().map(syncClock)]);
  }

  return {
    sandbox,
    setClock,
    advanceClock: (milliseconds) => setClock(clock.now() + milliseconds),
    url,
    newPhone: ({ locale = "en-US", biometrics } = {}) =>
      openPage({ hasTouch: true, locale, viewport: { width: 390, height: 844 } }, biometrics),
    newComputer: () => openPage({ locale: "en-US", viewport: { width: 1280, height: 720 } }),
    async close() {
      await browser.close();
      await sandbox.close();
      server.closeAllConnections();
      await new Promise((done) => server.close(done));
    },
  };
}

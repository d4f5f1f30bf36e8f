import { readFile } from "node:fs/promises";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, join, resolve } from "node:path";
import { chromium, type Browser, type Page } from "playwright-core";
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

export interface RunningApp {
  sandbox: Sandbox;
  url: string;
  /**
   * A phone of its own. Nothing is stored on it yet, but that its user wants no biometrics: the app
   * would offer them after the first sign-in, and does when `biometrics` is true.
   */
  newPhone(options?: { locale?: string; biometrics?: boolean }): Promise<Page>;
  close(): Promise<void>;
}

/** The built app in a browser, with a sandbox of its own. `npm test` builds it; WEB_BUILD names the folder. */
export async function openApp(): Promise<RunningApp> {
  const build = resolve(process.env.WEB_BUILD ?? "dist/journeys");
  const index = await readFile(join(build, "index.html"));
  const server = createServer((request, response) => {
    const path = decodeURIComponent(new URL(request.url ?? "/", "http://app").pathname);
    const file = join(build, path);
    readFile(file).then(
      (body) => response.writeHead(200, { "content-type": types[extname(file)] ?? "" }).end(body),
      // Every address that is no file is a route of the app.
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
        // The build names the sandbox's usual address; this browser finds its own sandbox there.
        `--host-resolver-rules=MAP localhost:4400 127.0.0.1:${sandbox.port}`,
      ],
    });
  } catch (error) {
    await sandbox.close();
    server.close();
    throw error;
  }
  const url = `http://localhost:${(server.address() as AddressInfo).port}`;
  return {
    sandbox,
    url,
    async newPhone({ locale = "en-US", biometrics = false } = {}) {
      const context = await browser.newContext({
        baseURL: url,
        hasTouch: true,
        locale,
        viewport: { width: 390, height: 844 },
      });
      if (!biometrics) {
        await context.addInitScript(() => {
          localStorage["zorvi.biometric_settings"] ??= '{"enabled":false,"dismissed":true}';
        });
      }
      return context.newPage();
    },
    async close() {
      await browser.close();
      await sandbox.close();
      server.closeAllConnections();
      await new Promise((done) => server.close(done));
    },
  };
}

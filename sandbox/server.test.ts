import { startSandbox, type Sandbox } from "./server";

let sandbox: Sandbox;
beforeEach(async () => void (sandbox = await startSandbox()));
afterEach(() => sandbox.close());

const health = () => fetch(`${sandbox.url}/backend/health`);

test("two sandboxes run side by side without sharing state", async () => {
  const other = await startSandbox();
  await health();
  expect(other.port).not.toBe(sandbox.port);
  expect([sandbox.requests.length, other.requests.length]).toEqual([1, 0]);
  await other.close();
});

test("a port that is taken is refused, not shared", async () => {
  await expect(startSandbox({ port: sandbox.port })).rejects.toThrow("EADDRINUSE");
});

test("CORS allows the app's headers", async () => {
  const reply = await fetch(`${sandbox.url}/backend/health`, {
    method: "OPTIONS",
    headers: { "access-control-request-headers": "authorization,x-device-id" },
  });
  expect(reply.headers.get("access-control-allow-headers")).toBe("authorization,x-device-id");
});

test("faults hit as many requests as asked, in order", async () => {
  sandbox.fault({ path: "/backend/*", status: 502 });
  sandbox.fault({ path: "/backend/health", status: 503, body: "<html>", contentType: "text/html" });
  const empty = await health();
  expect([empty.status, await empty.text()]).toEqual([502, ""]);
  const page = await health();
  expect([page.status, page.headers.get("content-type")]).toEqual([503, "text/html"]);
  expect((await health()).status).toBe(200);
});

test("a dropped connection fails at the caller, once", async () => {
  sandbox.fault({ path: "/backend/health", drop: "request" });
  await expect(health()).rejects.toThrow();
  expect((await health()).status).toBe(200);
});

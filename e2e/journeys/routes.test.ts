import { openApp, type RunningApp } from "../app";

let app: RunningApp;
beforeAll(async () => void (app = await openApp()), 30_000);
afterAll(() => app.close());

test("a route loads its own chunk on first use, and an unknown address says so", async () => {
  const page = await app.newPhone();
  const scripts: string[] = [];
  page.on("request", (request) => {
    if (request.url().endsWith(".js")) scripts.push(request.url());
  });
  await page.goto("/account/wallet/onramper");
  await page.getByText("/account/wallet/onramper").waitFor();
  expect(scripts.filter((script) => script.includes("/onramper-"))).toHaveLength(1);
  expect(scripts.some((script) => script.includes("/payout-tool-"))).toBe(false);

  await page.goto("/x/y");
  await page.getByText("This screen does not exist.").waitFor();
});

test("the browser finds the sandbox of its own test at the usual address", async () => {
  const page = await app.newPhone();
  await page.goto("/");
  const status = await page.evaluate(() =>
    fetch("http://localhost:4400/backend/health").then((reply) => reply.status),
  );
  expect(status).toBe(200);
  expect(app.sandbox.requests).toMatchObject([{ path: "/backend/health" }]);
});

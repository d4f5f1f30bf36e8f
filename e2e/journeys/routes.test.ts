import { openApp, type RunningApp } from "../app";
import { pageVisitors } from "../routes/pageVisitor";
import { walkRoutes } from "../routes/walk";

let app: RunningApp;
beforeAll(async () => void (app = await openApp()));
afterAll(() => app.close());

test("a route loads its own code on first use, and an unknown address says so", async () => {
  const page = await app.newPhone();
  const scripts: string[] = [];
  page.on("request", (request) => {
    if (request.url().endsWith(".js")) scripts.push(request.url());
  });
  await page.goto("/splash");
  await page.getByRole("button", { name: "Continue" }).waitFor();
  expect(scripts.some((script) => script.includes("not-found"))).toBe(false);

  await page.goto("/x/y");
  await page.getByText("This screen does not exist.").waitFor();
  expect(scripts.some((script) => script.includes("not-found"))).toBe(true);
});

test("the browser finds the sandbox of its own test at the usual address", async () => {
  const page = await app.newPhone();
  await page.goto("/");
  const clock = await page.evaluate(() =>
    fetch("http://localhost:4400/control/clock", { method: "POST" }).then((reply) => reply.json()),
  );
  expect(Math.abs(clock.now - app.sandbox.world.clock.now())).toBeLessThan(10_000);
  app.sandbox.world.clock.advance(3_600_000);
  const later = await page.evaluate(() =>
    fetch("http://localhost:4400/control/clock", { method: "POST" }).then((reply) => reply.json()),
  );
  expect(later.now - clock.now).toBeGreaterThan(3_000_000);
});

test("every route opens and shows its content", async () => {
  const failures = await walkRoutes(app.sandbox.world, pageVisitors(app));
  expect(failures).toEqual([]);
}, 480_000);

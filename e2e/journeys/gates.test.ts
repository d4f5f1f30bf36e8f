import appVersion from "../../sandbox/services/appVersion";
import session from "../../sandbox/services/session";
import { openApp, type RunningApp } from "../app";
import { signIn } from "../signIn";

let app: RunningApp;
beforeAll(async () => void (app = await openApp()));
afterAll(() => app.close());

const launchedBy = (link: string) => `/?coldstart=true&dlpath=${encodeURIComponent(link)}`;

test("a deep link opens its screen for a signed-in user, but never a screen that pays", async () => {
  const page = await app.newPhone();
  const paths: string[] = [];
  page.on("framenavigated", (frame) => paths.push(new URL(frame.url()).pathname));
  await page.goto(launchedBy("/send?email=ann%2Bpay%40x.com"));
  await page.getByText("Welcome to").waitFor();

  await signIn(app, page);
  await page.waitForTimeout(500);
  expect(paths).not.toContain("/account/send");

  await page.goto(launchedBy("/send?email=ann%2Bpay%40x.com&verified=true&baseAddress=0x1"));
  await page.waitForURL("/home");
  await page.waitForURL("/account/send?email=ann%2Bpay%40x.com");

  await page.goto("/dl/i/..%2Faccount%2Fsend%2Fprocessing?amount=50&recipientAddress=0x1");
  await page.waitForURL("/home");
  expect(paths).not.toContain("/account/send/processing");
});

test("maintenance covers the app until it is over", async () => {
  const { setMaintenance } = app.sandbox.world.use(session);
  setMaintenance(true);
  const page = await app.newPhone({ locale: "zh-Hant-TW" });
  await page.goto("/");
  await page.getByText("我們正在升級").waitFor();
  expect(await page.locator("html").getAttribute("lang")).toBe("zh-Hant");
  await page.getByRole("button", { name: "重新整理" }).click();
  expect(await page.getByText("我們正在升級").count()).toBe(1);
  setMaintenance(false);
  await page.getByText("我們正在升級").waitFor({ state: "detached" });
  await page.getByRole("button", { name: "繼續" }).waitFor();
});

test("an unsupported app version only offers the store", async () => {
  app.sandbox.world.use(appVersion).setMinVersion("web", "1.0.1");
  const page = await app.newPhone();
  await page.goto("/");
  const store = page.waitForEvent("popup");
  await page.getByRole("button", { name: "Update to the latest version" }).click();
  expect((await store).url()).toBe("http://localhost:4400/site");
  await page.keyboard.press("Escape");
  await page.getByText("An update is required.").waitFor();
});

import type { Page } from "playwright-core";
import { walletOf } from "../../sandbox/keys";
import mixpanel from "../../sandbox/services/mixpanel";
import { openApp, type RunningApp } from "../app";
import { screenOf } from "../screen";
import { signIn } from "../signIn";

// The first journey signs in three times and starts the app four times.
jest.setTimeout(180_000);

let app: RunningApp;
beforeAll(async () => void (app = await openApp()));
afterAll(() => app.close());

const press = (page: Page, name: string) => screenOf(page).pressFirst(new RegExp(name));

async function openSettings(page: Page, email: string) {
  await signIn(app, page, email);
  await press(page, "Profile and settings");
  await page.getByText("Support and actions").waitFor();
}

test("an account is closed offline, and the request arrives once after a restart", async () => {
  const { world } = app.sandbox;
  const ann = world.people[0]!;
  const { phrase } = walletOf(ann.id);
  const requests = () =>
    world.use(mixpanel).events.filter(({ event }) => event === "close_account_requested");
  const page = await app.newPhone();
  const prompts: string[] = [];
  page.on("dialog", (dialog) => {
    prompts.push(dialog.message());
    void dialog.accept();
  });
  await openSettings(page, ann.email);

  await press(page, "Account and security");
  await press(page, "Biometrics");
  await page.getByRole("switch").click();
  await page
    .getByRole("dialog")
    .getByRole("button", { name: /^Enable/ })
    .click();
  await page.getByRole("switch", { checked: true }).waitFor();
  await page.goto("/settings");

  await press(page, "Close account");
  await page.getByRole("checkbox", { name: "I understand" }).click();
  await press(page, "View Seed and Confirm");
  await page.getByText(phrase).waitFor();
  await page.getByRole("checkbox", { name: "I have backed up" }).click();
  app.sandbox.fault({ path: "/mixpanel/*", drop: "request", times: 1000 });
  await press(page, "Close my account");
  await page.getByText("Account closure requested").waitFor();
  // One prompt enabled biometrics, one showed the phrase and one confirmed the request.
  expect(prompts).toHaveLength(3);
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(phrase);

  await press(page, "Logout");
  await page.waitForURL("/login");
  await page.waitForFunction(() => localStorage.getItem("zorvi.key_session.default") === null);
  await page.goto("about:blank");
  expect(requests()).toEqual([]);

  app.sandbox.clearFaults();
  await openSettings(page, "bo@example.com");
  await page.waitForFunction(() => localStorage.getItem("@zorvi/durable_events") === null);
  expect(requests().map(({ properties }) => properties)).toEqual([
    expect.objectContaining({
      user_id: ann.id,
      distinct_id: ann.id,
      confirmed_wallet_backup: true,
    }),
  ]);
  expect(JSON.stringify(world.use(mixpanel).events)).not.toContain(phrase);
  expect(await page.getByText("Closure in progress").count()).toBe(0);

  await press(page, "Sign Out");
  await page.waitForFunction(() => localStorage.getItem("zorvi.key_session.default") === null);
  await openSettings(page, ann.email);
  await page.getByText("Closure in progress").waitFor();
});

test("the chosen language and discoverability outlast a restart", async () => {
  const mei = app.sandbox.world.people[2]!;
  const page = await app.newPhone();
  await openSettings(page, mei.email);
  await press(page, "Language");
  await page.getByRole("radio", { name: "繁體中文" }).click();
  await page.getByRole("button", { name: "匯出錢包" }).waitFor();

  await page.goto("/settings/discoverable");
  await page.getByRole("heading", { name: "允許他人找到我" }).waitFor();
  const update = page.waitForRequest(
    (request) => request.method() === "POST" && request.url().endsWith("/profile/me"),
  );
  await page.getByRole("switch", { checked: true }).click();
  expect((await update).headers()["accept-language"]).toBe("zh-Hant");
  await page.getByRole("switch", { checked: false }).waitFor();
  expect(mei.emailSearchDisabled).toBe(true);
});

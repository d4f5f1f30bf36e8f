import type { Page } from "playwright-core";
import captcha from "../../sandbox/services/captcha";
import mail from "../../sandbox/services/mail";
import push from "../../sandbox/services/push";
import { openApp, type RunningApp } from "../app";
import { screenOf } from "../screen";

let app: RunningApp;
beforeAll(async () => void (app = await openApp()));
afterAll(() => app.close());

/** Buttons ignore a second press within this many milliseconds. */
const slip = 300;

const email = "ann@example.com";
const mailedCode = () => app.sandbox.world.use(mail).codeFor(email);

/** Submits the email address and waits for the code screen. */
async function askForCode(page: Page) {
  await page.goto("/");
  await screenOf(page).press("Continue");
  await page.getByLabel("Email").fill(email);
  await screenOf(page).press("Continue");
  await page.getByText(`to ${email}`).waitFor();
}

async function enterCode(page: Page, code: string) {
  await page.keyboard.type(code);
  await screenOf(page).press("Continue");
}

test("signs in with the mailed code, stays signed in, and signs out leaving nothing", async () => {
  const page = await app.newPhone();
  await page.context().grantPermissions(["notifications"]);
  await askForCode(page);
  await enterCode(page, mailedCode());
  await page.waitForURL("/home");

  await page.reload();
  await page.getByRole("heading", { name: "Hi, ann" }).waitFor();
  const ann = app.sandbox.world.people.find((person) => person.email === email)!;
  const devices = () => app.sandbox.world.use(push).devicesOf(ann);
  while (devices().length === 0) await page.waitForTimeout(20);

  // The sign-out ends the registration that this start of the app makes.
  const registration = page.waitForRequest(/\/push\/register$/);
  await page.goto("/settings");
  await registration;
  page.once("dialog", (dialog) => void dialog.accept());
  await screenOf(page).press("Sign Out");
  await page.getByText("Continue with Email").waitFor();
  await page.waitForFunction(() => localStorage.getItem("zorvi.user_credentials") === null);
  await page.waitForFunction(() => localStorage.getItem("zorvi.key_session.default") === null);
  expect(devices()).toEqual([]);

  await page.goBack();
  await page.getByText("Welcome to").or(page.getByText("Continue with Email")).waitFor();
  await page.goto("/settings");
  await page.getByText("Welcome to").waitFor();
});

test("a wrong code and a missing network each say what to do", async () => {
  const page = await app.newPhone();
  await askForCode(page);
  await enterCode(page, mailedCode() === "111111" ? "222222" : "111111");
  await page.getByText("Wrong code, please try again").waitFor();
  await page.getByText("Check the newest email").waitFor();

  await page.context().setOffline(true);
  await enterCode(page, mailedCode());
  await page.getByText("No connection.").waitFor();
  // The backend never saw the code, so it stays in the field for another try.
  expect(await page.getByText("Wrong code, please try again").count()).toBe(0);

  await page.getByText("No connection.").waitFor({ state: "hidden" });
  await screenOf(page).press("Back");
  await screenOf(page).press("Continue");
  await page.getByText("No connection.").waitFor();
  await page.context().setOffline(false);
  await screenOf(page).press("Continue");
  await page.getByText(`to ${email}`).waitFor();
  await enterCode(page, mailedCode());
  await page.waitForURL("/home");
});

test("a captcha challenge can be answered, or closed and tried again", async () => {
  const page = await app.newPhone({ locale: "zh-Hant-TW" });
  app.sandbox.world.use(captcha).setChallenge(true);
  await page.goto("/login");
  await page.getByLabel("電子郵件").fill(email);
  await screenOf(page).press("繼續");
  await screenOf(page).press("關閉");
  await page.waitForTimeout(slip);
  await screenOf(page).press("繼續");
  await screenOf(page).press("是");
  await page.waitForURL(/otp-auth/);
  app.sandbox.world.use(captcha).setChallenge(false);
});

import type { Page } from "playwright-core";
import mail from "../sandbox/services/mail";
import type { RunningApp } from "./app";
import { screenOf } from "./screen";

/** From the login screen: enters the address, and then the code that is mailed to it. English only. */
export async function enterEmailAndCode({ sandbox }: RunningApp, page: Page, email: string) {
  const { press } = screenOf(page);
  await page.getByLabel("Email").fill(email);
  await press("Continue");
  await page.getByText(`to ${email}`).waitFor();
  await page.keyboard.type(sandbox.world.use(mail).codeFor(email));
  await press("Continue");
}

/** Signs in through the login screen and waits for the home tab. */
export async function signIn(app: RunningApp, page: Page, email = "ann@example.com") {
  await page.goto("/login");
  await enterEmailAndCode(app, page, email);
  await page.waitForURL("/home");
}

/** From the login screen, with an address that has no account yet. */
export async function signUp(app: RunningApp, page: Page, email: string) {
  await enterEmailAndCode(app, page, email);
  await screenOf(page).press(/Let.s go/i);
}

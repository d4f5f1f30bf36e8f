import type { Page } from "playwright-core";
import mail from "../sandbox/services/mail";
import type { RunningApp } from "./app";

/** Signs in through the login screen with the mailed code and waits for the home tab. English only. */
export async function signIn({ sandbox }: RunningApp, page: Page, email = "ann@example.com") {
  await page.goto("/login");
  await page.getByLabel("Email").fill(email);
  await page.getByRole("button", { name: "Continue", exact: true }).click();
  await page.getByText(`to ${email}`).waitFor();
  await page.keyboard.type(sandbox.world.use(mail).codeFor(email));
  await page.getByRole("button", { name: "Continue", exact: true }).click();
  await page.waitForURL("/home");
}

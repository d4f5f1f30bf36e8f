import type { Page } from "playwright-core";
import mail from "../sandbox/services/mail";
import type { RunningApp } from "./app";

/** Signs in as a person would, with the mailed code, and ends on the home tab. The page's language is English. */
export async function signIn({ sandbox }: RunningApp, page: Page, email = "ann@example.com") {
  await page.goto("/login");
  await page.getByLabel("Email").fill(email);
  await page.getByRole("button", { name: "Continue", exact: true }).click();
  await page.getByText(`to ${email}`).waitFor();
  await page.keyboard.type(sandbox.world.use(mail).codeFor(email));
  await page.getByRole("button", { name: "Continue", exact: true }).click();
  await page.waitForURL("/home");
}

import type { Page } from "playwright-core";
import { screenOf } from "../screen";

/** Fills in the send form. Without `token` it keeps the one that the form has chosen. */
export async function fillInSendToBo(page: Page, amount: string, token?: string) {
  if (token) {
    await screenOf(page).press("Select a token: USDC");
    await page.getByRole("radio", { name: token }).click();
  }
  await page.getByLabel("Send amount").fill(amount);
  await page.getByPlaceholder("Enter email or wallet address").fill("bo@example.com");
  await page.getByRole("button", { name: "@bo" }).click();
}

/** Presses an option of "Add money" or "Withdraw", and gives the provider's window. */
export async function openRampWidget(page: Page, option: string) {
  const [widget] = await Promise.all([page.waitForEvent("popup"), screenOf(page).press(option)]);
  await widget.getByLabel("Amount").waitFor();
  return widget;
}

/** The rows of the history on the screen, from the top, each as its title and amount. */
export async function historyRows(page: Page) {
  const rows = page.getByTestId("history-row").filter({ visible: true });
  // The list recycles its rows, so their order in the document isn't the one on the screen.
  const texts = await rows.evaluateAll((elements: HTMLElement[]) =>
    elements
      .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
      .map(({ innerText }) => innerText),
  );
  return texts.map((row) => `${row.split("\n")[0]} ${/^[+-].*/m.exec(row)?.[0]}`);
}

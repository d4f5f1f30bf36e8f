import type { Locator, Page } from "playwright-core";

type Words = string | RegExp;

/** A button takes a second press within this many milliseconds for a slip, and ignores it. */
const slip = 300;
const lastPresses = new WeakMap<Page, { name: string; at: number }>();

async function press(button: Locator, words: Words) {
  const [page, name] = [button.page(), String(words)];
  const last = lastPresses.get(page);
  if (last?.name === name) await page.waitForTimeout(Math.max(0, last.at + slip - Date.now()));
  await button.click();
  lastPresses.set(page, { name, at: Date.now() });
}

/**
 * Finds and presses things as a user does, by their exact words. The page may be given as a function,
 * for a journey that opens it later.
 */
export function screenOf(source: Page | (() => Page)) {
  const page = () => (typeof source === "function" ? source() : source);
  const button = (name: Words, within: Page | Locator = page()) =>
    within.getByRole("button", { name, exact: true });
  /** Screens under the current one stay in the document, so only a visible text counts. */
  const text = (words: Words) =>
    page().getByText(words, { exact: true }).filter({ visible: true }).first();
  const sheet = () => page().getByRole("dialog");

  return {
    button,
    text,
    sheet,
    tab: (name: Words) => page().getByRole("tab", { name, exact: true }),
    field: (name: Words) => page().getByRole("textbox", { name, exact: true }),
    says: (words: Words) => text(words).waitFor(),
    press: (name: Words) => press(button(name), name),
    /** A toast has a close button too, which comes after the screen's own. */
    pressFirst: (name: Words) => press(button(name).first(), name),
    /** A sheet's buttons come after those of the screen under it. */
    pressLast: (name: Words) => press(button(name).last(), name),
    pressInSheet: (name: Words) => press(button(name, sheet()), name),
  };
}

import type { Locator, Page } from "playwright-core";

type Words = string | RegExp;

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
    press: (name: Words) => button(name).click(),
    /** A toast has a close button too, which comes after the screen's own. */
    pressFirst: (name: Words) => button(name).first().click(),
    /** A sheet's buttons come after those of the screen under it. */
    pressLast: (name: Words) => button(name).last().click(),
    pressInSheet: (name: Words) => button(name, sheet()).click(),
  };
}

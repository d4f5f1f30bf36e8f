import type { Page } from "playwright-core";
import type { RunningApp } from "../app";
import { signIn, signUp } from "../signIn";
import { DEVELOPER_MODE, NEWCOMER, type Visitor } from "./walk";

/** A screen that has asked for nothing for this long has loaded. */
const quietTime = 250;
/** Screens that poll never fall quiet, and are judged after this long. */
const longestLoad = 5000;

/** Runs in the page. The version label and the tab bar are there on a blank screen too, so they don't count. */
function showsContent() {
  const frame = '[aria-hidden="true"], [role="tablist"]';
  const candidates = document.querySelectorAll(
    '#root :is([dir="auto"], [role], img, input, iframe)',
  );
  return [...candidates].some((element) => !element.closest(frame) && element.clientHeight > 0);
}

/** Gives a function that waits until the page has stopped asking for things. */
function watchRequests(page: Page) {
  const open = new Set<unknown>();
  let lastAt = 0;
  const end = (request: unknown) => (open.delete(request), (lastAt = Date.now()));
  page.on("request", (request) => open.add(request));
  page.on("requestfinished", end).on("requestfailed", end);
  // Requests of the page that was left never end.
  page.on("domcontentloaded", () => open.clear());

  return async () => {
    const deadline = Date.now() + longestLoad;
    lastAt = Date.now();
    while ((open.size > 0 || Date.now() - lastAt < quietTime) && Date.now() < deadline) {
      await page.waitForTimeout(50);
    }
  };
}

async function storageAfterSignIn(app: RunningApp, email: string) {
  const page = await app.newPhone();
  if (email === NEWCOMER) {
    await page.goto("/login");
    await signUp(app, page, email);
    await page.waitForURL("/home");
  } else await signIn(app, page, email);
  const storage = await page.evaluate(() => ({ ...localStorage }));
  await page.context().close();
  return { ...storage, ...DEVELOPER_MODE };
}

/** Makes visitors for `walkRoutes`. Each person signs in once, since a second mailed code would void the first. */
export function pageVisitors(app: RunningApp) {
  const storages = new Map<string, Promise<object>>();
  return async (email: string) => {
    if (!storages.has(email)) storages.set(email, storageAfterSignIn(app, email));
    return pageVisitor(app, await storages.get(email)!);
  };
}

/** Loads each address afresh, as a link does. */
async function pageVisitor(app: RunningApp, storage: object): Promise<Visitor> {
  const page = await app.newPhone();
  await page.addInitScript((stored) => Object.assign(localStorage, stored), storage);

  const errors: Error[] = [];
  page.on("pageerror", (error) => errors.push(error));
  const loaded = watchRequests(page);
  const drawn = () =>
    page.waitForFunction(showsContent, undefined, { timeout: 20_000, polling: 50 }).then(
      () => true,
      () => false,
    );

  return {
    async visit(address) {
      await page.goto(address);
      // The first content may be a layout's or a skeleton, so the screen is looked at again once loaded.
      const hasContent = (await drawn()) && (await loaded().then(drawn));
      const text = await page.locator("#root").innerText();
      if (text.includes("Reload app")) throw new Error(`The error boundary shows: ${text}`);
      if (errors[0]) throw new Error(`The app threw: ${errors[0].stack}`);
      if (!hasContent) throw new Error("The screen is blank");
      return { pathname: new URL(page.url()).pathname, text };
    },
    close: () => page.context().close(),
  };
}

import { readFile } from "node:fs/promises";
import type { Page } from "playwright-core";
import base from "../../sandbox/services/base";
import cards from "../../sandbox/services/card/cards";
import { depositAddressOf } from "../../sandbox/services/card/collateral";
import wishList from "../../sandbox/services/card/wishList";
import { openApp, type RunningApp } from "../app";
import { pullToRefresh } from "../gestures";
import { screenOf } from "../screen";
import { signIn } from "../signIn";
import { activateCard, setPin } from "../steps/card";

const person = "bo@example.com";
let app: RunningApp;
let page: Page;
beforeAll(async () => {
  app = await openApp();
  page = await app.newPhone();
  await Promise.all([app.sandbox.world.use(base).open(), signIn(app, page, person)]);
});
afterAll(() => app.close());

const bo = () => app.sandbox.world.people[1]!;
const { pressFirst, pressTwice, says } = screenOf(() => page);

// The tests follow one card through its life, so each builds on the one before.

test("Bo joins the waitlist", async () => {
  await page.goto("/spend/card-waitlist");
  await pressFirst("Country of Residence");
  await page.getByRole("radio", { name: "Albania" }).click();
  await pressFirst("Nationality");
  await page.getByRole("radio", { name: "Algeria" }).last().click();
  await pressFirst("Join");
  await says("Order Zorvi card");
  const entry = app.sandbox.world.use(wishList).entryOf(bo());
  expect(entry).toEqual({ country: "AL", nationality: "DZ" });
});

test("once approved he activates, tops up, pays and withdraws, to the cent", async () => {
  await app.sandbox.control("Decide a card application", { person, decision: "approved" });
  await page.goto("/spend");
  await activateCard(page);
  await pressFirst("Top up card");

  await page.getByLabel("amount").fill("25.5");
  await pressTwice("Continue");
  await says("$25.50 has been added!");
  await pressFirst("Close");
  await says("$25.5");

  await app.sandbox.control("Make a purchase", { person, amount: "4.35" });
  await pullToRefresh(page);
  await says("$21.15");
  await says("Little Wren Café");

  await pressFirst("Withdraw");
  await page.getByLabel("amount").fill("10");
  await pressFirst("Continue");
  await says("$10.00 has been withdrawn.");
  await pressFirst("Close");
  await says("$11.15");
  const onChain = await app.sandbox.world.use(base).balanceOf(depositAddressOf(bo()), "rUSD");
  expect(onChain).toBe(11_150_000n + 4_350_000n);
  // The way through the loading modal has not mounted the tabs a second time.
  expect(await page.getByText("Available to spend").count()).toBe(1);
});

test("he reveals the number, sets a PIN and downloads a statement", async () => {
  await pressFirst("Show details");
  await says("4111111111111111");
  await pressFirst("Close");

  await setPin(page, "2580");
  expect(app.sandbox.world.use(cards).cardOf(bo())?.pin).toBe("2580");

  await pressFirst("Back");
  await page.getByRole("link", { name: "View all" }).click();
  await pressFirst("Export PDF");
  await pressFirst("Generate PDF");
  const [download] = await Promise.all([page.waitForEvent("download"), pressFirst("Download PDF")]);
  expect(await readFile(await download.path(), "latin1")).toMatch(/^%PDF.*LITTLE WREN.*-4\.35/s);
});

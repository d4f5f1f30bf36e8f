import type { Page } from "playwright-core";
import { DELIVERY_TIME } from "../../sandbox/services/admin/broadcasts";
import ledger from "../../sandbox/services/ambassador/ledger";
import profiles from "../../sandbox/services/ambassador/profiles";
import base from "../../sandbox/services/base";
import { addressOn } from "../../sandbox/services/vaults";
import { openApp, type RunningApp } from "../app";
import { screenOf } from "../screen";
import { signIn } from "../signIn";

let app: RunningApp;
let page: Page;
const alerts: string[] = [];

beforeAll(async () => {
  app = await openApp();
  // What the seeded creators are owed depends on the day of the month.
  await app.setClock(Date.parse("2026-06-03T05:00:00Z"));
  page = await app.newPhone();
  await page.addInitScript(() => void (localStorage["@zorvi/temp"] = '{"isDeveloperMode":true}'));
  page.on("dialog", (dialog) => {
    alerts.push(dialog.message());
    void dialog.accept();
  });
  await signIn(app, page, "admin@example.com");
});
afterAll(() => app.close());

const { button, press, text } = screenOf(() => page);
const field = (label: string) => page.getByLabel(label, { exact: true }).first();
const sent = (ending: string) =>
  app.sandbox.requests.filter(({ method, path }) => method === "POST" && path.endsWith(ending));

async function openTool(name: string) {
  await page.goto("/admin");
  await button(name).click();
}

async function nextAlert() {
  if (alerts.length === 0) await page.waitForEvent("dialog");
  return alerts.shift();
}

test("a broadcast is created, followed while it is sent, and read by Ann", async () => {
  // Addresses without an account fail, and keep the broadcast running until the clock is moved.
  const strangers = Array.from({ length: 99 }, (_, index) => `nobody${index}@example.com`);
  await openTool("Push Notifications");
  await press("Create Broadcast");
  await field("Title (EN)").fill("Fees are down");
  await field("Message (EN)").fill("Swaps cost half as much from today.");
  await field("Target Emails (Optional)").fill(`ann@example.com,\n${strangers.join(", ")}`);
  await press("Create Broadcast");
  expect(await nextAlert()).toBe("Success\n\nBroadcast created successfully!");

  await button(/Fees are down/).click();
  await field("Target Emails (Optional)").fill("");
  await button("Save Changes").click();
  expect(await nextAlert()).toMatch(/^Error\n\nCould not clear: Target Emails/);

  const { startAt } = sent("/broadcasts")[0]!.body as { startAt: string };
  await app.setClock(Date.parse(startAt));
  await page.reload();
  await text("PENDING").waitFor();
  await app.advanceClock(100 * DELIVERY_TIME);
  await text("COMPLETED").waitFor();
  await text("99").waitFor();
  expect(await button(/Save Changes|Cancel Broadcast/).count()).toBe(0);

  const ann = await app.newPhone();
  await signIn(app, ann);
  await ann.goto("/home/notifications");
  await ann.getByText("Swaps cost half as much from today.").waitFor();
  await ann.close();
});

test("staff make a creator, and simulate a card activation that earns them a reward", async () => {
  await openTool("Add Creator");
  await field("Email *").fill(" sam@team.example.com ");
  await button("Add Creator").click();
  expect(await nextAlert()).toBe("Success\n\nCreator access granted to sam@team.example.com");
  await text("SAM000").waitFor();

  await page.goto("/ambassador/referrer");
  await page.getByLabel("Referral Link").fill("http://localhost:4400/join/SAM000");
  await button("Save").click();
  await text("Linked to @SAM000").waitFor();

  await openTool("Exclusive Daverizuz Tool");
  await field("Referred User Email *").fill("admin@example");
  await button("Run First Spend").click();
  expect(await nextAlert()).toBe("Validation\n\nPlease enter a valid email");
  await field("Referred User Email *").fill("admin@example.com");
  await button("Run Card Activation").click();
  expect(await nextAlert()).toContain("Reward: Yes (+150c)");
  await text("150 cents").waitFor();
});

test("a creator is paid once, through a closed sheet, a failed completion and a restart", async () => {
  const { world } = app.sandbox;
  const books = world.use(ledger);
  const bo = world.use(profiles).all()[0]!.person;
  const owed = books.balanceOf(bo).unpaid;
  const balance = () => world.use(base).balanceOf(addressOn("base", bo), "USDC");
  const before = await balance();

  async function selectBo() {
    await page.getByRole("checkbox", { name: bo.username }).click();
    await button("Pay(1)").click();
  }

  const path = "/backend/v1/admin/ambassador/reward-payouts/*";
  app.sandbox.fault({ path, method: "POST", status: 500, times: Infinity });
  await openTool("Payout Tool");
  await selectBo();
  await button(`Pay $${(owed / 100).toFixed(2)} USDC`).click();
  await page.getByRole("dialog").getByRole("button", { name: "Close" }).click();
  await text("A payout is still running.").waitFor();
  expect(await button("Pay(1)").isDisabled()).toBe(true);
  await text("A payout is still running.").waitFor({ state: "hidden" });

  await page.reload();
  await text("Payout not finished").waitFor();
  await selectBo();
  await text("Couldn't load this").waitFor();
  app.sandbox.clearFaults();
  await button("Retry").click();
  await text("Already paid. Nothing more is owed.").waitFor();
  await button("Done").click();
  await button("Pay(0)").waitFor();

  expect((await balance()) - before).toBe(BigInt(owed) * 10_000n);
  expect(books.balanceOf(bo).unpaid).toBe(0);
  expect(sent("/reward-payouts")).toHaveLength(1);
  expect(new Set(sent("/complete").map((one) => one.path + JSON.stringify(one.body))).size).toBe(1);
});

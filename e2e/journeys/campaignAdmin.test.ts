import type { Page } from "playwright-core";
import exclusiveDraws from "../../sandbox/services/ambassador/exclusive/campaigns";
import base from "../../sandbox/services/base";
import fridayDraws from "../../sandbox/services/fridaydraw/campaigns";
import { openApp, type RunningApp } from "../app";
import { pullToRefresh, swipeCard } from "../gestures";
import { DEVELOPER_MODE } from "../routes/walk";
import { screenOf } from "../screen";
import { signIn } from "../signIn";

let app: RunningApp;
let admin: Page;
const alerts: string[] = [];

beforeAll(async () => {
  app = await openApp();
  await app.sandbox.world.use(base).open();
  admin = await app.newPhone();
  await admin.addInitScript((stored) => Object.assign(localStorage, stored), DEVELOPER_MODE);
  admin.on("dialog", (dialog) => {
    alerts.push(dialog.message());
    void dialog.accept();
  });
  await signIn(app, admin, "admin@example.com");
});
afterAll(() => app.close());

const { pressLast, says } = screenOf(() => admin);
const fill = (label: string, text: string) =>
  admin.getByLabel(label, { exact: true }).first().fill(text);
const choose = (name: string | RegExp) =>
  admin.getByRole("radio", { name, exact: true }).first().click();

/** Presses a button, accepts its confirmation, and waits for the alert that tells the outcome. */
async function pressUntil(name: string, outcome: string) {
  const dialogShown = admin.waitForEvent("dialog", (dialog) =>
    dialog.message().startsWith(outcome),
  );
  await pressLast(name);
  await dialogShown;
}

test("staff launches and funds a Friday draw, and Ann is paid her prize from its vault", async () => {
  await admin.goto("/fridaydraw/admin");
  await pressLast("Create Campaign");
  await fill("Campaign Name", "Launch party");
  await pressUntil("Create Campaign", "Success\n\nCampaign created successfully!");
  await pressLast(/^Launch party/);
  await fill("Min Join Points", "0");
  await pressUntil("Save Changes", "Success");
  await pressUntil("Activate", "Success\n\nCampaign activated!");
  await says("My Balance: 250.00 USDC");

  await choose("TOKEN");
  expect(await admin.getByLabel("Value (Token Amount)").inputValue()).toBe("0.001");
  await fill("Value (Token Amount)", "12.5");
  await fill("Winners", "1");
  await pressUntil("Save Changes", "Success\n\nCampaign updated successfully!");

  const campaign = app.sandbox.world.use(fridayDraws).all().at(-1)!;
  const vault = campaign.vaults.base;
  await fill("Amount", "1,000.50");
  await pressUntil("Transfer to Vault", "Error");
  await pressLast("Pool");
  await pressUntil("Transfer to Vault", "Success\n\nTransferred 12.5 USDC to vault");
  expect(alerts.filter((text) => text.startsWith("Confirm Transfer"))).toEqual([
    `Confirm Transfer\n\nTransfer 12.5 USDC to vault?\n\nVault: ${vault.address}`,
  ]);
  expect((await vault.deposits()).map(({ amount }) => amount)).toEqual([12_500_000n]);
  await says("12.50 USDC ($12.50)");

  const ann = await app.newPhone();
  await signIn(app, ann);
  await ann.goto(`/dl/fridaydraw/detail/${campaign.id}`);
  await screenOf(ann).pressLast("Join now");
  await ann.getByRole("img", { name: "100", exact: true }).first().waitFor();
  await app.setClock(Date.parse(campaign.endAt) + 60_000);
  await pullToRefresh(ann);
  await screenOf(ann).pressLast("Draw now");
  await swipeCard(ann, "Swipe to reveal prize...");
  await screenOf(ann).says("You won!");
  await screenOf(ann).pressLast("Close");
  await screenOf(ann).says("$362.50");
  expect(await vault.balanceOf("USDC")).toBe(0n);
});

test("staff sets up an exclusive draw in dollars, pays it in Bitcoin, and draws it", async () => {
  await admin.goto("/ambassador/admin/exclusive-draw");
  await pressLast("Create Campaign");
  await pressLast(/^Timezone/);
  await choose("America/New_York");
  // The end lies in summer time, whatever the offset of the date that the picker opens on.
  const year = new Date(app.sandbox.world.clock.now()).getUTCFullYear() + 1;
  for (const time of [`${year}-03-01T20:00`, `${year}-03-20T20:00`]) {
    await pressLast(/^End Time/);
    await admin.getByRole("dialog").locator("input").fill(time);
    await pressLast("Done");
  }
  await says("Mar 20, 8:00 PM");
  await pressLast("Create Campaign");

  await says("≈ $1.00");
  await choose("USD");
  await fill("Value (USD)", "120");
  await pressLast(/^Prize Token/);
  await admin
    .getByRole("dialog")
    .getByRole("radio", { name: /Bitcoin.*\$/ })
    .click();
  await says("≈ 0.002 cbBTC");
  await pressUntil("Save Changes", "Success\n\nCampaign updated");

  const campaign = app.sandbox.world.use(exclusiveDraws).all()[0]!;
  expect(campaign.endAt).toBe(`${year}-03-21T00:00:00.000Z`);
  expect(campaign.prizeTiers[0]).toMatchObject({
    rewardAmount: "200000",
    asset: { token: { symbol: "cbBTC" } },
  });

  await pressLast("Pool");
  await pressUntil("Transfer to Vault", "Success\n\nTransferred 0.002 BTC to vault");
  expect(await campaign.vaults.base.balanceOf("cbBTC")).toBe(200_000n);
  await pressUntil("Activate", "Success\n\nCampaign activated");

  campaign.endAt = new Date(app.sandbox.world.clock.now()).toISOString();
  await admin.reload();
  await pressUntil("Draw Winners", "Success\n\nDrew ");
  await says("Rank 1 — Prize 1");
});

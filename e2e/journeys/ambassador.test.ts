import type { Page } from "playwright-core";
import profiles from "../../sandbox/services/ambassador/profiles";
import base from "../../sandbox/services/base";
import fridayCampaigns from "../../sandbox/services/fridaydraw/campaigns";
import { enrol } from "../../sandbox/services/fridaydraw/model";
import { seeded } from "../../sandbox/services/fridaydraw/seed";
import { addressOn } from "../../sandbox/services/vaults";
import { openApp, type RunningApp } from "../app";
import { pullToRefresh, swipeCard } from "../gestures";
import { screenOf } from "../screen";
import { signIn } from "../signIn";

let app: RunningApp;
let page: Page;

beforeAll(async () => {
  app = await openApp();
  // The leaderboard's contest runs until 5 June 2026.
  await app.setClock(Date.parse("2026-06-03T05:00:00Z"));
});
afterAll(() => app.close());

async function phoneOf(email: string) {
  await page?.close();
  page = await app.newPhone();
  await signIn(app, page, email);
}

const { button, pressTwice, tab, text } = screenOf(() => page);
const asked = (ending: string) => app.sandbox.requests.filter(({ path }) => path.endsWith(ending));

async function scrollUntil(isDone: () => boolean | Promise<boolean>) {
  await page.mouse.move(195, 500);
  while (!(await isDone())) {
    await page.mouse.wheel(0, 700);
    await page.waitForTimeout(50);
  }
}

test("a creator follows a month's figures down to one referred creator, and binds a referrer", async () => {
  await phoneOf("bo@example.com");
  await page.getByRole("tab", { name: "Creator" }).click();
  await text("http://localhost:4400/join/BO0000").waitFor();
  await tab("May").click();
  await button("Referred Creator Payout Share").click();
  await text("My Revenue (May)").waitFor();
  await button(/Generated/)
    .first()
    .click();
  await text("Earnings History").waitFor();
  expect(asked("/reward-records").at(-1)?.query).toContain("startDateTime=2026-05-01");
  await page.goBack();
  await page.goBack();

  await tab("All time").click();
  await text("Monthly Earn").waitFor({ state: "hidden" });
  await button("Total creators").click();
  await tab(/^Users \(\d+\)$/).click();
  await scrollUntil(() => /cursor=.*NON_AMBASSADOR/.test(asked("/me/downlines").at(-1)!.query));
  expect(asked("/dashboard/summary")).toHaveLength(1);

  const { world } = app.sandbox;
  world.use(profiles).appoint(world.people[3]!, "abc");
  await page.goto("/ambassador/referrer");
  await page.getByLabel("Referral Link").fill("http://localhost:4400/join/abc?utm_source=x");
  await pressTwice("Save");
  await text("Referrer linked").waitFor();
  await text("Linked to @abc").waitFor();
  expect(await button("Save").count()).toBe(0);
  expect(asked("/ambassador/referrals").map(({ body }) => body)).toEqual([{ inviteCode: "abc" }]);
});

test("Ann waits for the exclusive draw, swipes, and gets the prize into her wallet", async () => {
  const { world, control } = app.sandbox;
  const balance = () => world.use(base).balanceOf(addressOn("base", world.people[0]!), "USDC");
  await phoneOf("ann@example.com");
  const before = await balance();
  expect(await page.getByRole("tab", { name: "Creator" }).count()).toBe(0);

  await page.goto("/ambassador/exclusive-draw");
  await text("Draw reveal in").waitFor();
  await control("End the exclusive draw", { seconds: "3" });
  await pullToRefresh(page);
  await text("Drawing...").waitFor();
  await control("Draw the exclusive draw", { prize: "Second prize" });
  await button("Draw now").click();

  await swipeCard(page, "Swipe to reveal");
  await text("You won").waitFor();
  await text("$50.00").waitFor();
  expect(asked("/claim")).toHaveLength(1);
  expect((await balance()) - before).toBe(50_000_000n);
  await page.goBack();
  await text("Prize claimed").waitFor();
  await text("@ann").waitFor();
});

test("the leaderboard leads to the Friday draw, shows the invite link, and outlasts the contest", async () => {
  const { world } = app.sandbox;
  await page.goto("/ambassador/leaderboard");
  await text("3 more activations to Top 10").waitFor();
  await button("Start: Join Daverizuz").click();
  await page.waitForURL(`/fridaydraw?campaignId=${seeded.open}`);
  await page.goBack();

  const campaign = world.use(fridayCampaigns).find(seeded.open)!;
  const { inviteCode } = enrol(campaign, world.people[0]!, world.clock.now());
  await pullToRefresh(page);
  await text(`http://localhost:4400/fridaydraw/${inviteCode}`).waitFor();

  await app.setClock(Date.parse("2026-06-05T09:00:00Z"));
  await pullToRefresh(page);
  await text("Thanks for participating!").waitFor();
  await button("View All").click();
  await text("Activation").waitFor();
  await scrollUntil(() => text("#45").isVisible());
  expect(asked("/leaderboard/full")).toHaveLength(3);
});

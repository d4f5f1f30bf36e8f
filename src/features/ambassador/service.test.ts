import profiles from "../../../sandbox/services/ambassador/profiles";
import fridayCampaigns from "../../../sandbox/services/fridaydraw/campaigns";
import { enrol } from "../../../sandbox/services/fridaydraw/model";
import { seeded } from "../../../sandbox/services/fridaydraw/seed";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { fridayDrawService } from "@/features/fridaydraw/service";
import { plus } from "@/i18n/format";
import { statsFor } from "./dashboard/stats";
import * as exclusive from "./exclusive/service";
import * as service from "./service";
import { ALL_TIME } from "./timeRange";

const sandbox = useSandbox();

test("a user who is no creator has no profile and no summary, but a list fails on 404", async () => {
  await signIn(sandbox, "mei");
  expect(await service.getMyProfile()).toBeNull();
  expect(await service.getMyDashboardSummary()).toBeNull();
  expect(await service.getMyReferral()).toBeNull();
  expect(await exclusive.getMyExclusiveDaverizuzState()).toEqual({
    state: null,
    previewCampaign: null,
  });
  await expect(service.listMyUplineDownlines({})).rejects.toThrow("Ambassador profile not found");
});

test("a reply without data is an empty page, and one with a broken amount fails", async () => {
  await signIn(sandbox, "bo");
  const path = "/backend/v1/ambassador/upline-ambassador/downlines";
  sandbox.fault({ path, status: 200, body: { success: true } });
  expect(await service.listMyUplineDownlines({})).toMatchObject({ items: [], total: 0, page: 1 });

  const data = { ...(await service.listMyUplineDownlines({})), items: [{ earnedUsdCents: "?" }] };
  sandbox.fault({ path, status: 200, body: { success: true, data } });
  await expect(service.listMyUplineDownlines({})).rejects.toThrow(
    "Failed to load creator earnings",
  );
});

test("neither a bonus without amounts nor a month without a kind of reward is an error", async () => {
  await signIn(sandbox, "bo");
  const bonus = { totalEarnedUsdCents: "", rewardUsdCents: "" };
  const reply = (path: string, data: object) =>
    sandbox.fault({ path: `/backend/v1/ambassador/${path}`, status: 200, body: { data } });
  reply("milestone/me", { items: [bonus] });
  expect(await service.getMyAmbassadorMilestoneSummary()).toEqual([bonus]);

  const summary = (await service.getMyDashboardSummary())!;
  const stats = statsFor(ALL_TIME, summary);
  const { rewards, ...month } = summary.months[0]!;
  const months = [
    { ...month, rewards: { ...rewards, byType: { upline: null } } },
    ...summary.months,
  ];
  reply("dashboard/summary", { ...summary, months });
  expect(statsFor(ALL_TIME, await service.getMyDashboardSummary())).toMatchObject({
    cardActivationCents: stats.cardActivationCents,
    feeCollectedCents: stats.feeCollectedCents,
  });
});

test("the dashboard, the revenue and the reward records tell the same story", async () => {
  await signIn(sandbox, "bo");
  const { overview, months } = (await service.getMyDashboardSummary())!;
  const sum = (amounts: string[]) => amounts.reduce(plus, "0");
  const records = await service.listMyRewardRecords({ pageSize: 5000 });
  expect(sum(records.items.map((one) => one.earnedUsdCents))).toBe(
    overview.ledger.totalEarnedUsdCents,
  );
  expect(sum(months.map((one) => one.rewards.earnedUsdCents))).toBe(
    overview.ledger.totalEarnedUsdCents,
  );

  const revenue = await service.listMyUplineDownlines({});
  expect(revenue.total).toBe(overview.referrals.ambassadorCount);
  expect(revenue.total).toBeGreaterThan(20);
  expect(revenue.lifetimeSummary.earnedUsdCents).toBe(
    sum(months.map((one) => one.rewards.byType.upline!.earnedUsdCents)),
  );
});

test("a bound user's card earns rewards once, up the line, and enters the exclusive draw", async () => {
  const { world } = sandbox;
  async function earnedBy(username: string) {
    await signIn(sandbox, username);
    return Number((await service.getMyDashboardSummary())!.overview.ledger.totalEarnedUsdCents);
  }
  const before = await earnedBy("bo");
  world.use(profiles).appoint((await signIn(sandbox, "ann")).person, "ann-1");
  const { person } = await signIn(sandbox, "sam");
  await service.bindReferral({ inviteCode: "ANN-1" });
  await expect(service.bindReferral({ inviteCode: "BO0000" })).rejects.toThrow("already have");
  expect((await exclusive.getMyExclusiveDaverizuzState()).previewCampaign).not.toBeNull();

  world.events.emit("cardActivated", { person });
  world.events.emit("cardPurchase", { person, usdc: 4_990_000n, merchant: "Café" });
  expect((await exclusive.getMyExclusiveDaverizuzState()).state).toMatchObject({
    activatedCardEntryAt: expect.any(String),
    firstSpendEntryAt: null,
  });
  world.events.emit("cardPurchase", { person, usdc: 5_000_000n, merchant: "Café" });
  expect((await exclusive.getMyExclusiveDaverizuzState()).state?.firstSpendEntryAt).not.toBeNull();

  expect(await earnedBy("ann")).toBe(300);
  expect(await earnedBy("bo")).toBe(before + 30);
});

test("claimed entries can be redeemed in the Friday draw", async () => {
  const { world, control } = sandbox;
  const { person } = await signIn(sandbox, "ann");
  await control("Draw the exclusive draw", { prize: "Bonus entries" });
  const { state } = await exclusive.getMyExclusiveDaverizuzState();
  await exclusive.claimExclusiveDaverizuzReward(state!.campaignId);

  enrol(world.use(fridayCampaigns).find(seeded.open)!, person, world.clock.now());
  expect(await fridayDrawService.redeemAmbassadorDaverizuzEntries(seeded.open)).toMatchObject({
    status: "AWARDED",
    awardedEntries: 20,
  });
});

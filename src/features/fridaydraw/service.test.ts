import { day, hour } from "../../../sandbox/clock";
import captcha from "../../../sandbox/services/captcha";
import campaigns from "../../../sandbox/services/fridaydraw/campaigns";
import { seeded } from "../../../sandbox/services/fridaydraw/seed";
import tasks from "../../../sandbox/services/fridaydraw/tasks";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { prizeColumnsOf } from "./detail/heroValues";
import { fridayDrawService as service } from "./service";

const sandbox = useSandbox();
const { open, finale } = seeded;
const token = () => sandbox.world.use(captcha).issue();
const answer = (path: string, status: number, body: object) =>
  sandbox.fault({ path: `/backend/v1/friday-draw/${path}`, status, body });

beforeAll(async () => {
  await signIn(sandbox, "ann");
  await service.join(open, token());
});

test("a 404 is no record, but an outage or a broken record is an error", async () => {
  expect(await service.getCampaign("nope")).toBeNull();
  expect(await service.getParticipation(finale)).toBeNull();
  expect(await service.lookupInviteCode("NOPE")).toBeNull();

  answer(`campaigns/${open}/results/me`, 503, {});
  await expect(service.getMyResult(open)).rejects.toThrow("Failed to get my result");
  const oddPrize = { rewardAssetType: "TOKEN", rewardValue: "1,000" };
  for (const broken of [{}, { prizeTiers: [oddPrize], entrySourceDefinitions: [] }]) {
    const data = { id: open, status: "ACTIVE", ...broken };
    answer(`campaigns/${open}`, 200, { success: true, data });
    await expect(service.getCampaign(open)).rejects.toThrow("Failed to get campaign");
  }
});

test("a vault on a chain that the app doesn't know hides no campaign", async () => {
  const { detailOf, find } = sandbox.world.use(campaigns);
  const vaultAccounts = [{ chain: "TON", address: "EQ-vault" }];
  const data = { ...detailOf(find(open)!), vaultAccounts };
  answer(`campaigns/${open}`, 200, { success: true, data });
  expect(await service.getCampaign(open)).toMatchObject({ id: open, vaultAccounts });
});

test("a token without its decimals counts as unnamed, and is looked up", async () => {
  const { detailOf, find } = sandbox.world.use(campaigns);
  const campaign = detailOf(find(open)!);
  const [bitcoin] = campaign.prizeTiers;
  const prizeTiers = [{ ...bitcoin, tokenPresentation: { symbol: "cbBTC" } }];
  answer(`campaigns/${open}`, 200, { success: true, data: { ...campaign, prizeTiers } });
  expect((await service.getCampaign(open))?.prizeTiers[0]?.tokenPresentation).toBeUndefined();
});

test.each([
  ["TOKEN", "", ""],
  ["POINTS", "", ""],
  ["ENTRIES_AWARD", "", "20 entries"],
  ["TICKET", "Two seats", ""],
])("%s of the value %j hide neither the draw nor its winners", async (type, value, amount) => {
  const { detailOf, find } = sandbox.world.use(campaigns);
  const tokenPresentation = { symbol: "USDC", decimals: 6 };
  const prize = { rewardAssetType: type, rewardValue: value, entriesAward: 20, tokenPresentation };
  const group = { prizeTier: prize, items: [{ rewardAmount: value }] };
  const reply = (path: string, data: object) => answer(path, 200, { success: true, data });
  reply(`campaigns/${open}`, { ...detailOf(find(open)!), prizeTiers: [prize] });
  reply(`campaigns/${open}/results/me`, { rewardJson: prize });
  reply(`campaigns/${open}/results/grouped`, { groups: [group] });

  const { prizeTiers } = (await service.getCampaign(open))!;
  expect(prizeColumnsOf(prizeTiers, {})).toMatchObject([{ amount }]);
  expect(await service.getMyResult(open)).toMatchObject({ isWinner: true });
  expect((await service.getGroupedResults(open)).groups[0]!.items).toHaveLength(1);
});

test.each([{}, { totalEntries: null }])(
  "a part in the draw with %j has no entries",
  async (data) => {
    answer(`campaigns/${open}/me`, 200, { success: true, data });
    expect(await service.getParticipation(open)).toMatchObject({ totalEntries: 0 });
  },
);

test("the current campaign falls back to its summary", async () => {
  expect((await service.getCurrentCampaign())?.prizeTiers).toHaveLength(5);
  answer(`campaigns/${open}`, 404, { code: 404 });
  expect(await service.getCurrentCampaign()).toMatchObject({ id: open, prizeTiers: [] });
});

test("the next check-in opens at midnight in the campaign's zone", async () => {
  expect(await service.canCheckinToday(open)).toBe(true);
  await service.checkin(open);
  await expect(service.checkin(open)).rejects.toThrow("already checked in");

  const { use, people } = sandbox.world;
  const checkin = use(campaigns).find(open)!.participants.get(people[0]!.id)!.awards.at(-1)!;
  const midnightInTaipei = Math.floor((Date.now() + 8 * hour) / day) * day - 8 * hour;
  checkin.time = midnightInTaipei;
  expect(await service.canCheckinToday(open)).toBe(false);
  checkin.time = midnightInTaipei - 1;
  expect(await service.canCheckinToday(open)).toBe(true);
});

test("entries from an exclusive draw and from earlier weeks can be redeemed", async () => {
  const { use, people } = sandbox.world;
  use(tasks).awardExclusiveEntries(people[0]!, "exclusive-1", 200);
  const awarded = (awardedEntries: number) => ({ status: "AWARDED", awardedEntries });
  expect(await service.redeemAmbassadorDaverizuzEntries(open)).toMatchObject(awarded(200));
  expect(await service.redeemPrizeEntries(open)).toMatchObject(awarded(50));
  expect(await service.redeemPrizeEntries(open)).toMatchObject({ status: "ALREADY_CLAIMED" });

  const { find, update } = use(campaigns);
  update(find(finale)!, { startAt: new Date(0).toISOString() });
  await service.join(finale, token());
  const finished = await Promise.all([seeded.archived, seeded.drawn].map(service.getParticipation));
  const total = finished[0]!.totalEntries + finished[1]!.totalEntries;
  expect(await service.redeemGrandSeriesEntries(finale)).toMatchObject(awarded(total));
});

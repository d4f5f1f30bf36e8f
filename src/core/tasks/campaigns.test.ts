import sessions from "../../../sandbox/services/session";
import { tokenManager } from "../session/tokenManager";
import { useSandbox } from "../testing/sandbox";
import { campaignService, type PointsCampaign } from "./campaigns";

const sandbox = useSandbox();
beforeAll(async () => {
  const { people, use } = sandbox.world;
  await tokenManager.setCredentials(use(sessions).signIn(people[0]!));
});

test.each([
  ["getActivities", () => campaignService.getActivities()],
  ["getCmsActivities", () => campaignService.getCmsActivities()],
  ["getActiveCampaigns", () => campaignService.getActiveCampaigns()],
  ["getAllCampaigns", () => campaignService.getAllCampaigns()],
  ["getCampaignsByType", () => campaignService.getCampaignsByType("DAILY_CHECKIN")],
  ["completeCampaignById", () => campaignService.completeCampaignById("daily-checkin-campaign")],
])("%s returns the data, and throws on an error or an empty reply", async (name, call) => {
  expect(await call()).toBeTruthy();

  const refusal = { code: 503, message: "Try later" };
  sandbox.fault({ path: "/backend/*", status: 503, body: refusal });
  await expect(call()).rejects.toMatchObject(refusal);

  sandbox.fault({ path: "/backend/*", status: 200, body: { success: true } });
  await expect(call()).rejects.toThrow(`No data returned from ${name}`);
});

test.each([[[]], [null]])("%j is an empty list", async (data) => {
  sandbox.fault({ path: "/backend/*", status: 200, body: { success: true, data } });
  expect(await campaignService.getActiveCampaigns()).toEqual([]);
});

test.each([
  [-1, "Unlimited", true],
  [1, "One-time", false],
  [5, "Up to 5 times", true],
])("%i completions: %s", (maxCompletions, text, repeatable) => {
  const campaign = { maxCompletions } as PointsCampaign;
  expect(campaignService.getCampaignLimitText(campaign)).toBe(text);
  expect(campaignService.isCampaignRepeatable(campaign)).toBe(repeatable);
});

test("referrers' points count only when the campaign rewards referrers", () => {
  const campaign = { basePoint: 100, uplineLevel1BonusPoint: 20 } as PointsCampaign;
  expect(campaignService.calculateTotalPoints({ ...campaign, uplineBonus: true })).toBe(120);
  expect(campaignService.calculateTotalPoints({ ...campaign, uplineBonus: false })).toBe(100);
});

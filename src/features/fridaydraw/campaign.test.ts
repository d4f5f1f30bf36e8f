import { i18n } from "@/i18n/i18n";
import { generateCheckinDaysDisplay, getTodayCheckinReward } from "./campaign";
import { normalizeShareRatioToPercent, shareRatioPercentageOptions } from "./invite/shareRatio";
import { mapCampaignDetail, mapUserParticipation } from "./mappers";
import type { FridayDrawCampaignStatus as Status, FridayDrawEntrySource } from "./model";
import { phaseOf } from "./phase";
import { buildSeries, buildSeriesSlots, findActiveSlotIndex, findNextDraw } from "./series/series";
import { buildTasks } from "./tasks/taskList";
import { campaign, inDays } from "./testing/records";
import { formatInTimezone, getDateKeyInTimezone, getTimezoneOffsetMinutes } from "./time/timezones";

const withSources = (...sources: Omit<FridayDrawEntrySource, "id">[]) =>
  mapCampaignDetail(
    campaign({ entrySourceDefinitions: sources.map((one) => ({ ...one, id: one.sourceType })) }),
  );

test.each([
  [0, true, "today future future", 1],
  [1, false, "checked future future", 2],
  [5, true, "checked checked checked", 3],
])("after %i check-ins (open: %s) the strip is %s", (checkinCount, isOpen, strip, reward) => {
  const rewardEntriesByDay = [1, 2, 3];
  const participation = mapUserParticipation("id", { totalEntries: 0, checkinCount });
  for (const schedule of [{ rewardEntriesByDay }, { metadata: { rewardEntriesByDay } }]) {
    const draw = withSources({ sourceType: "DAILY_CHECKIN", ...schedule });
    const days = generateCheckinDaysDisplay(draw, participation, isOpen);
    expect(days.map(({ status }) => status).join(" ")).toBe(strip);
    expect(getTodayCheckinReward(draw, checkinCount)).toBe(reward);
  }
});

test("tasks come in a fixed order, and only carried-over entries use the user's own figure", () => {
  const draw = withSources(
    { sourceType: "VEVOZAVO_SPEND", rewardEntries: 30, metadata: { minimumSpendCents: 1999 } },
    { sourceType: "JOIN" },
    { sourceType: "PRIZE", rewardEntries: 1 },
    { sourceType: "RETWEET" },
  );
  const own = { id: "", rewardEntries: 77, completionCount: 0 };
  const participation = mapUserParticipation("id", {
    totalEntries: 0,
    tasks: [
      { ...own, sourceType: "PRIZE", completed: false },
      { ...own, sourceType: "VEVOZAVO_SPEND", completed: true },
    ],
  });
  expect(buildTasks(draw, participation, false, i18n.t)).toMatchObject([
    { type: "RETWEET", reward: 0, status: "coming_soon" },
    { type: "PRIZE", reward: 77, status: "available" },
    { reward: 30, status: "completed", description: expect.stringContaining("$19.99") },
  ]);
});

test.each([
  ["ACTIVE", false, undefined, "hidden"],
  ["ACTIVE", true, undefined, "drawing"],
  ["LOCKED", false, undefined, "drawing"],
  ["DRAWN", true, undefined, "hidden"],
  ["DRAWN", true, "NOT_WINNER", "ready"],
  ["DRAWN", true, "NOT_WINNER_DRAWN", "claimed"],
  ["DRAWN", true, "CAMPAIGN_CLAIM_EXPIRED", "expired"],
  ["ARCHIVED", true, "CAN_CLAIM", "drawing"],
  ["TERMINATED", true, undefined, "drawing"],
] as const)("%s (ended: %s) with claim %s is %s", (status, hasEndPassed, claimStatus, expected) => {
  const phase = phaseOf({ campaign: { status }, hasJoined: true, hasEndPassed, claimStatus });
  expect(phase.drawStatus).toBe(expected);
});

/** Weeks are counted from the current one. */
const weeks = (...draws: [Status, number][]) =>
  draws.map(([status, week]) =>
    campaign({ id: `${week}`, status, startAt: inDays(7 * week - 1), endAt: inDays(7 * week + 6) }),
  );

test.each([
  [weeks(["ACTIVE", 0], ["DRAWN", -1], ["TERMINATED", -2]), 1],
  [weeks(["DRAWN", -2], ["ACTIVE", -1], ["READY", 1]), 2],
  [weeks(["ARCHIVED", -2], ["DRAFT", 1]), 1],
  [weeks(["ARCHIVED", -4], ["ARCHIVED", -3], ["ARCHIVED", -2], ["ARCHIVED", -1]), 0],
])("series %# opens on the card that matters now", (campaigns, index) =>
  expect(findActiveSlotIndex(buildSeriesSlots(buildSeries("s", campaigns, 4)))).toBe(index),
);

test("a series of four ends in the grand prize, and one of a single card shows its latest draw", () => {
  const campaigns = weeks(["DRAWN", -1], ["ACTIVE", 0]);
  const full = buildSeries("s", campaigns, 4);
  expect(buildSeriesSlots(full).slice(1)).toMatchObject([
    { cardTitle: "Draw #2 of 4", statusBadge: "Active", isGrandPrize: false },
    { displayStatus: "placeholder" },
    { cardTitle: "Grand Prize Draw", isGrandPrize: true },
  ]);
  expect([full.activeCampaignId, findNextDraw(full, "-1")?.id]).toEqual(["-1", "0"]);
  expect(buildSeriesSlots(buildSeries("s", campaigns, 1))).toMatchObject([
    { cardTitle: "Friday Draw", isGrandPrize: false, campaign: { id: "0" } },
  ]);
  const withNext = buildSeries("s", [...campaigns, ...weeks(["READY", 1])], 1);
  expect(withNext.activeCampaignId).toBe("0");
});

test.each([
  ["2026-03-03T16:05:30Z", "Asia/Shanghai", "Mar 4, 12:05 AM", "2026-03-04", 480],
  ["2026-03-08T06:59:59Z", "America/New_York", "Mar 8, 1:59 AM", "2026-03-08", -300],
  ["2026-03-08T07:00:00Z", "America/New_York", "Mar 8, 3:00 AM", "2026-03-08", -240],
  ["2026-03-03T06:30:00Z", "Asia/Kolkata", "Mar 3, 12:00 PM", "2026-03-03", 330],
  ["2026-03-03T23:30:00Z", "Mars/Olympus", "2026-03-03T23:30:00Z", "2026-03-03", 0],
])("%s in %s", (time, zone, text, dateKey, offset) => {
  expect(formatInTimezone(time, zone)).toBe(text);
  expect(getDateKeyInTimezone(new Date(time), zone)).toBe(dateKey);
  expect(getTimezoneOffsetMinutes(time, zone)).toBe(offset);
});

test("share ratios are percentages", () => {
  expect(shareRatioPercentageOptions().join()).toBe("0%,10%,20%,30%,40%,50%,60%,70%,80%,90%,100%");
  expect(normalizeShareRatioToPercent(1, 3)).toBe("33.33");
  expect(normalizeShareRatioToPercent(2, 0)).toBe("0");
});

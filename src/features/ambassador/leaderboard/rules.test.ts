import {
  formatLeaderboardCountdown,
  getLeaderboardPrizeDisplay,
  getLeaderboardUserDisplayName,
  hasContestEnded,
  selectMostRecentActiveFridayDrawCampaign,
  standingOf,
} from "./rules";

test.each([
  [" ann ", "X1", "ann"],
  ["  ", " X1 ", "X1"],
  [null, "", null],
])("%p with the code %p is named %p", (username, inviteCode, name) => {
  expect(getLeaderboardUserDisplayName({ username, inviteCode })).toBe(name);
});

test("only the first ten places have a prize", () => {
  expect([1, 3, 6, 10, 11, 0].map(getLeaderboardPrizeDisplay).join(" ")).toBe(
    "$400 $150 $15 $15 -- --",
  );
});

test.each([
  [{ rank: 10, moreToTop10: 3 }, "top10Reached"],
  [{ rank: 11, moreToTop10: 3 }, "moreToTop10"],
  [{ rank: 0, moreToTop10: 0 }, "rankPending"],
  [{ rank: null }, "rankPending"],
])("%j stands at %s", (me, standing) => expect(standingOf(me)).toBe(standing));

test("the countdown stops at zero, and the contest ends at its last instant", () => {
  const end = Date.parse("2026-06-05T09:00:00Z");
  expect(Object.values(formatLeaderboardCountdown(end - 90_061_999, end))).toEqual([1, 1, 1, 1]);
  expect(Object.values(formatLeaderboardCountdown(end + 5000, end))).toEqual([0, 0, 0, 0]);
  expect([hasContestEnded(end - 1), hasContestEnded(end)]).toEqual([false, true]);
});

test("the active campaign that started last is chosen, the first of equals", () => {
  const campaigns = [
    { status: "ACTIVE", startAt: "2026-05-01T00:00:00Z" },
    { status: "ACTIVE", startAt: "2026-05-02T00:00:00Z" },
    { status: "ACTIVE", startAt: "2026-05-02T00:00:00Z" },
    { status: "READY", startAt: "2026-05-03T00:00:00Z" },
  ] as const;
  expect(selectMostRecentActiveFridayDrawCampaign([...campaigns])).toBe(campaigns[1]);
  expect(selectMostRecentActiveFridayDrawCampaign([campaigns[3]])).toBeNull();
});

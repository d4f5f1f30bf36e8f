import { daysLeftOf, getCurrentStageIndex, getDrawBadgeStatus } from "./drawStatus";

const now = Date.UTC(2030, 5, 1);
const inSeconds = (seconds: number | null) =>
  seconds === null ? null : new Date(now + seconds * 1000).toISOString();

beforeAll(() => jest.useFakeTimers({ now }));
afterAll(() => jest.useRealTimers());

test.each([
  ["SCHEDULED", "ACTIVE", 61, "openToJoin", 0],
  ["SCHEDULED", "ACTIVE", 60, "active", 0],
  ["SCHEDULED", "ACTIVE", 0, "active", 1],
  ["SCHEDULED", "ACTIVE", null, "active", 0],
  ["SCHEDULED", "DRAFT", -60, "draft", 0],
  ["SCHEDULED", "COMPLETED", 600, "closed", 2],
  ["SCHEDULED", "CANCEL", 600, "cancelled", 2],
  ["INSTANT", "ACTIVE", 600, "active", 0],
] as const)("%s, %s, starting in %s s: %s at stage %s", (type, status, seconds, badge, stage) => {
  expect(getDrawBadgeStatus(type, status, inSeconds(seconds))).toBe(badge);
  expect(getCurrentStageIndex(status, inSeconds(seconds))).toBe(stage);
});

test.each([
  ["ACTIVE", 0, 3],
  ["ACTIVE", 49, 1],
  ["ACTIVE", 80, 0],
  ["COMPLETED", 1, 0],
] as const)("a draw that is %s and %s hours old has %s days left", (status, hours, days) => {
  expect(daysLeftOf({ status, createdAt: inSeconds(-hours * 3600) })).toBe(days);
});

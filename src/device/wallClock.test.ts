import { fromWallClock, toWallClock } from "./wallClock";

test.each([
  ["Asia/Taipei", "2030-01-31T00:00", "2030-01-30T16:00Z"],
  ["Asia/Kolkata", "2030-01-31T18:00", "2030-01-31T12:30Z"],
  // Just before and just after daylight saving time begins.
  ["America/New_York", "2030-03-10T01:30", "2030-03-10T06:30Z"],
  ["America/New_York", "2030-03-10T03:30", "2030-03-10T07:30Z"],
])("in %s, %s is %s", (zone, text, instant) => {
  expect(fromWallClock(text, zone)).toEqual(new Date(instant));
  expect(toWallClock(new Date(instant), zone)).toBe(text);
});

test.each(["", "T12:00", "2030-13-01T12:00", "20300-01-01T12:00"])("%j is no time", (text) => {
  expect(fromWallClock(text, "UTC")).toBeNull();
});

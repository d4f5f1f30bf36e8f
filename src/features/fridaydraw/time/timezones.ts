import { toWallClock } from "@/device/wallClock";
import type { DateInput } from "@/i18n/dates";
import { twoDigits } from "@/i18n/duration";

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const months = "Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec".split(" ");

/** A date whose UTC fields are what a clock in the zone shows. Null for an unknown zone or a bad date. */
function wallClock(date: DateInput, timeZone: string) {
  try {
    return new Date(`${toWallClock(new Date(date), timeZone)}Z`);
  } catch {
    return null;
  }
}

/** The calendar date in the zone, as "2030-01-31". An unknown zone counts as UTC. */
export const getDateKeyInTimezone = (instant: Date, timeZone: string) =>
  (wallClock(instant, timeZone) ?? instant).toISOString().slice(0, 10);

/** "Mar 3, 2:05 PM", always in English. */
export function formatInTimezone(date: DateInput, timeZone: string): string {
  const clock = wallClock(date, timeZone);
  if (!clock) return typeof date === "string" ? date : (date.toJSON() ?? "");
  const hours = clock.getUTCHours();
  const minutes = twoDigits(clock.getUTCMinutes());
  const time = `${hours % 12 || 12}:${minutes} ${hours < 12 ? "AM" : "PM"}`;
  return `${months[clock.getUTCMonth()]} ${clock.getUTCDate()}, ${time}`;
}

/** The zone's offset at that instant; east of UTC is positive. */
export function getTimezoneOffsetMinutes(date: DateInput, timeZone: string) {
  const clock = wallClock(date, timeZone);
  return clock ? clock.getTime() / MINUTE - Math.floor(new Date(date).getTime() / MINUTE) : 0;
}

/** The milliseconds until the zone's next midnight. */
export function untilNextDay(timeZone: string) {
  const now = new Date();
  return DAY - ((now.getTime() + getTimezoneOffsetMinutes(now, timeZone) * MINUTE) % DAY);
}

export const isPastTime = (time?: string | null) => Date.now() >= Date.parse(time ?? "");

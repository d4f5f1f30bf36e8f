/** What a clock in the zone shows at that instant, as "2030-01-31T18:00". */
export function toWallClock(instant: Date, timeZone?: string): string {
  const parts = new Intl.DateTimeFormat("en-US", {
    timeZone,
    year: "numeric",
    month: "2-digit",
    day: "2-digit",
    hour: "2-digit",
    minute: "2-digit",
    hourCycle: "h23",
  }).formatToParts(instant);
  const part = (type: string) => parts.find((candidate) => candidate.type === type)!.value;
  const day = `${part("year").padStart(4, "0")}-${part("month")}-${part("day")}`;
  return `${day}T${part("hour")}:${part("minute")}`;
}

/** The instant at which a clock in the zone shows that text, or null if the text is no time. */
export function fromWallClock(text: string, timeZone?: string): Date | null {
  if (!/^\d{4}-\d\d-\d\dT\d\d:\d\d$/.test(text)) return null;
  const asUtc = Date.parse(`${text}Z`);
  if (Number.isNaN(asUtc)) return null;
  const offsetAt = (time: number) => Date.parse(`${toWallClock(new Date(time), timeZone)}Z`) - time;
  // The first guess can lie on the other side of a daylight-saving change; the second corrects it.
  return new Date(asUtc - offsetAt(asUtc - offsetAt(asUtc)));
}

import { hour, intent, now } from "../testing/records";
import { selectActiveIntents } from "./model";

test("active intents are those in progress, and others that changed within a day, newest first", () => {
  const refunded = "refunded" as "pending";
  const intents = [
    intent("stuck", "pending", 100 * hour),
    intent("sold", "paid", 101 * hour),
    intent("a day old", "completed", 24 * hour),
    intent("recent", "failed", 24 * hour - 1),
    intent("dismissed", "pending", hour),
    intent("just refunded", refunded, 2 * hour),
    intent("long refunded", refunded, 24 * hour),
    intent("unreported", null, 0),
  ];
  const active = selectActiveIntents(intents, (id) => id === "dismissed", now);
  expect(active.map((one) => [one.intent.id, one.status])).toEqual([
    ["unreported", "new"],
    ["just refunded", "refunded"],
    ["recent", "failed"],
    ["stuck", "pending"],
    ["sold", "paid"],
  ]);
});

import { normalizeIntentWebhooks } from "../intents/model";
import { hour, intent } from "../testing/records";
import { describeIntent, groupIntentsByDate } from "./rows";

test("a history row follows the newest report, and shows an amount only when completed", () => {
  const [pending, completed] = [intent("a", "pending", hour), intent("a", "completed", 0)];
  const both = { ...pending, webhooks: [...pending.webhooks, ...completed.webhooks] };
  expect(describeIntent(pending).amount).toBe("--");
  expect(describeIntent({ ...completed, type: "SELL" }).amount).toBe("-$20.00");
  expect(describeIntent(normalizeIntentWebhooks(both))).toMatchObject({
    amount: "+$19.89",
    time: completed.createdAt,
  });
});

test("history groups are local days, and the same day of another year is a group of its own", () => {
  const ages = [12.5, 365 * 24, 11.5, 1];
  const groups = groupIntentsByDate(ages.map((age) => intent(`${age}`, "paid", age * hour)));
  expect(groups.map((group) => [group.displayDate, ...group.intents.map(({ id }) => id)])).toEqual([
    ["5 March", "1", "11.5"],
    ["4 March", "12.5"],
    ["5 March", "8760"],
  ]);
});

import {
  formatDetailDate,
  formatDisplayDate,
  generateMonthTabs,
  groupTransactionsByDate,
} from "./dates";
import { detailAmountOf, kindOf, rowAmountOf } from "./display";
import type { CardTransaction } from "./model";
import { calculateTotals } from "./totals";

/** A local time. The month counts from 1. */
const at = (year: number, month: number, day: number, ...time: number[]) =>
  new Date(year, month - 1, day, ...time).toISOString();

const now = new Date(at(2031, 1, 5, 12));
beforeAll(() => jest.useFakeTimers({ now }));
afterAll(() => jest.useRealTimers());

const spend = (amount: number, more = {}): CardTransaction => ({
  id: String(amount),
  type: "spend",
  spend: { amount, status: "completed", ...more },
});
const collateral = (amount: number): CardTransaction => ({
  id: String(amount),
  type: "collateral",
  collateral: { amount },
});

test("totals keep money in and out apart, and count a declined purchase", () => {
  const fee: CardTransaction = { id: "fee", type: "fee", fee: { amount: 99 } };
  const spent = [spend(1000), spend(250, { status: "declined" }), spend(-500)];
  expect(calculateTotals([...spent, collateral(4000), collateral(-300), fee])).toEqual({
    spending: 1250,
    refunds: 500,
    deposits: 4000,
    withdrawals: 300,
    net: 2950,
  });
});

test.each([
  [spend(123_400), "productPurchase", "-$1234.00", "-$1234.00"],
  [spend(-505), "refund", "+$5.05", "+$5.05"],
  [spend(0), "productPurchase", "-$0.00", "+$0.00"],
  [collateral(2550), "deposit", "+$25.50", "+$25.50"],
  [collateral(0), "withdrawal", "-$0.00", "-$0.00"],
])("%j is a %s of %s in its row and %s in detail", (transaction, ...shown) => {
  const row = rowAmountOf(transaction).text;
  expect([kindOf(transaction), row, detailAmountOf(transaction)]).toEqual(shown);
});

test("records are grouped by the local day, the latest first, and under today without a date", () => {
  const groups = groupTransactionsByDate([
    spend(1, { authorizedAt: at(2030, 12, 31, 23, 30), postedAt: at(2031, 1, 2) }),
    spend(2, { postedAt: at(2031, 1, 4, 23, 30) }),
    spend(3, { authorizedAt: at(2031, 1, 1, 0, 10) }),
    spend(4, { authorizedAt: "not a date" }),
    spend(5, { authorizedAt: at(2031, 1, 4, 0, 5) }),
    spend(6, { authorizedAt: Date.parse(at(2031, 1, 1)) }),
  ]);
  expect(groups.map((day) => [day.displayDate, day.transactions.map(({ id }) => id)])).toEqual([
    ["Today", ["4", "6"]],
    ["Yesterday", ["2", "5"]],
    ["Jan 1", ["3"]],
    ["Dec 31, 2030", ["1"]],
  ]);
  expect(formatDisplayDate(at(2031, 1, 5, 15, 7), true)).toBe("Today, 3:07 PM");
  expect(formatDetailDate(at(2030, 3, 5, 15, 7))).toBe("March 5, 2030, 3:07 pm");
});

test("in January the month tabs reach into the year before", () => {
  const end = (year: number, month: number, day: number) => at(year, month, day, 23, 59, 59, 999);
  const tabs = generateMonthTabs((key) => key);
  expect(tabs.map(({ id, label, range }) => [id, label, range.startDate, range.endDate])).toEqual([
    ["2030-10", "November", at(2030, 11, 1), end(2030, 11, 30)],
    ["2030-11", "December", at(2030, 12, 1), end(2030, 12, 31)],
    ["2031-0", "thisMonth", at(2031, 1, 1), end(2031, 1, 31)],
    ["last-12-months", "last12Months", at(2030, 1, 1), end(2031, 1, 31)],
  ]);
});

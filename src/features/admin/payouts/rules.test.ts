import { getBackendChainName } from "@/wallet/chains";
import type { AmbassadorRewardLedger } from "../creators/model";
import { nextLedgerPage } from "../creators/service";
import {
  deriveCreatorDetailStats,
  filterLedgers,
  flattenLedgers,
  getPayoutPeriodLabel,
  isInternalZorviEmail,
} from "./ledgers";
import {
  getCreatorWalletAddress,
  getPayoutChainId,
  PAYOUT_STEPS,
  stepStatus,
  transferAmountOf,
} from "./rules";

const ledger = (ambassadorUserId: string, unpaid = "0"): AmbassadorRewardLedger => ({
  ambassadorUserId,
  totalEarnedUsdCents: unpaid,
  totalPaidUsdCents: "0",
  totalUnpaidUsdCents: unpaid,
});

test("a creator on two pages is listed once, as read last", () => {
  const pages = [{ items: [ledger("a"), ledger("x", "9")] }, { items: [ledger("x", "5")] }];
  expect(flattenLedgers(pages)).toEqual([ledger("a"), ledger("x", "5")]);
});

test.each([
  ["all", "abc"],
  ["payable_gt0", "a"],
  ["payable_eq0", "bc"],
] as const)("the filter %s keeps %s", (filter, ids) => {
  const kept = filterLedgers([ledger("a", "0.5"), ledger("b"), ledger("c", "-3")], filter);
  expect(kept.map(({ ambassadorUserId }) => ambassadorUserId).join("")).toBe(ids);
});

test.each([
  [2, 45, 20, 3],
  [3, 45, 20, undefined],
  [1, 21, 0, 2],
  [2, 21, 0, undefined],
  [1, 0, 20, undefined],
])("after page %i of %i ledgers, %i a page, comes %s", (page, total, pageSize, next) => {
  expect(nextLedgerPage({ items: [], page, total, pageSize })).toBe(next);
});

test.each([
  [" Sam@TEAM.example.com ", true],
  ["sam@myteam.example.com", false],
  [undefined, false],
])("%j is internal: %j", (email, expected) => {
  expect(isInternalZorviEmail(email)).toBe(expected);
});

test("a creator is paid at the account whose key they hold, not at another one on the chain", () => {
  const [other, own] = ["1", "2"].map((digit) => `0x${digit.repeat(40)}`) as [string, string];
  const chain = getBackendChainName(getPayoutChainId())!;
  const wallets = [
    { chain, walletType: "SMART_ACCOUNT", address: other },
    { chain, walletType: "EOA", address: own },
  ];
  expect(getCreatorWalletAddress({ ...ledger("a"), wallets })).toBe(own);
});

test.each([
  ["1234", 12_340_000n],
  ["150.7", 1_510_000n],
  ["1", 10_000n],
])("%s cents are %d base units", (cents, units) => {
  expect(transferAmountOf(cents, 6)).toBe(units);
});

test.each([
  [new Date(2026, 2, 1), "Current period : 2 Mar to 1 Apr 2026"],
  [new Date(2026, 11, 31), "Current period : 2 Dec to 1 Jan 2027"],
])("the period on %s", (today, label) => {
  expect(getPayoutPeriodLabel(today)).toBe(label);
});

test.each([
  ["2026-03-10T02:00:00Z", 1],
  ["2026-03-08T00:00:00Z", 3],
  [null, 0],
])("a ledger from %s is %i days old", (createdAt, days) => {
  const now = Date.parse("2026-03-10T12:00:00Z");
  expect(deriveCreatorDetailStats({ ...ledger("a"), createdAt }, now).lifetimeDays).toBe(days);
});

test.each([
  ["creating", false, "active pending pending"],
  ["transferring", true, "done error pending"],
  ["done", false, "done done done"],
] as const)("the step lines at %s, failed: %j", (current, hasFailed, lines) => {
  expect(PAYOUT_STEPS.map((step) => stepStatus(step, current, hasFailed)).join(" ")).toBe(lines);
});

import { SOLANA_FEE_PAYER } from "@/core/constants";
import type { AssetTransfer } from "@/core/indexer/transfers";
import { i18n } from "@/i18n/i18n";
import { GROWTH_ACCOUNTS } from "../growthAccounts";
import { btc, drawLookup, ends, me, transfer, usdc } from "../testing/transfers";
import { describeRow } from "./describeRow";

type View = Partial<Parameters<typeof describeRow>[2]>;

function read(row: AssetTransfer, view: View = {}) {
  const facts = { ownAddress: me, token: usdc, ...view };
  const { title, amount, dollarValue } = describeRow(i18n.t, row, facts);
  return [title, amount, dollarValue].filter(Boolean).join(" | ");
}

test.each<[keyof typeof ends, keyof typeof ends, string]>([
  ["outside", "me", "Received | +$25.00"],
  ["me", "outside", "Sent | -$25.00"],
  ["friend", "me", "Received | +$25.00"],
  ["me", "friend", "Sent | -$25.00"],
  ["me", "me", "Received | +$25.00"],
  ["friend", "friend", "Transfer | -$25.00"],
  ["me", "card", "Card Deposit | -$25.00"],
  ["card", "me", "Card Withdrawal | +$25.00"],
  ["me", "draw", "Lucky Draw Created | -$25.00"],
  ["draw", "me", "Lucky Draw | +$25.00"],
])("from %s to %s reads %s", (from, to, expected) => {
  expect(read(transfer(ends[from], ends[to]))).toBe(expected);
});

test("an unknown owner type keeps the direction", () => {
  expect(read(transfer(["0xother", "TREASURY"], ends.me))).toBe("Transfer | +$25.00");
});

test("what a draw pays is a return to its creator and a prize to others", () => {
  const payout = transfer(ends.draw, ends.me);
  expect(read(payout, { vaultLookup: drawLookup(true) })).toBe("Lucky Draw Returned | +$25.00");
  expect(read(payout, { vaultLookup: drawLookup(false) })).toBe("Lucky Draw Claimed | +$25.00");
});

const { vaultAddress } = GROWTH_ACCOUNTS[1];
const vault = [vaultAddress.toLowerCase(), null] as const;
const deposit = transfer(ends.me, vault, { flags: ["morpho-deposit"] });
const withdrawal = transfer(vault, ends.me, { flags: ["Morpho-Withdraw"] });
const flagged = (...flags: string[]) => transfer(ends.me, ends.outside, { flags });
const fee = (...flags: string[]) => transfer(ends.me, [SOLANA_FEE_PAYER, null], { flags });
const asVault = { accountAddress: vaultAddress };

test.each<[string, AssetTransfer, View?]>([
  ["Transfer to Growth Account #2 | -$25.00", deposit, {}],
  ["Transfer from Cash Account | +$25.00", deposit, asVault],
  ["Transfer from Growth Account #2 | +$25.00", withdrawal, {}],
  ["Transfer to Cash Account | -$25.00", withdrawal, asVault],
  ["Fee | -$25.00", flagged("morpho-deposit", "fee-collection"), {}],
  ["Fee | -$25.00", flagged("cctp-burn", "fee-collection"), {}],
  ["Fee | -$25.00", fee(), {}],
  ["Fee | -$25.00", fee("cctp-claim"), {}],
  ["CCTP out | -$25.00", flagged("cctp-burn"), {}],
  ["CCTP in | +$25.00", flagged("cctp-claim"), {}],
  ["Swap - Buy | -$25.00", flagged("swap-in"), {}],
  ["Swap - Sell | +$25.00", flagged("swap-out"), {}],
  ["Swap - BTC/USDC | -$25.00", flagged("swap-in"), { counterpartySymbol: "cbBTC" }],
  ["Swap - USDC/USDT | -$25.00", flagged("swap-in"), { counterpartySymbol: "USDT" }],
  ["Swap - BTC/USDC | +0.25 BTC | ≈ $15,000.00", flagged("wrap"), { token: btc }],
  ["Swap | --", flagged("swap-in"), { token: null, counterpartySymbol: "USDC" }],
])("flags decide before owners: %s", (expected, row, view) => {
  expect(read(row, view)).toBe(expected);
});

test.each<[string, View["token"], string]>([
  ["9999", usdc, "+$0.00"],
  ["1234567899", usdc, "+$1,234.56"],
  ["123456789", { ...btc, decimals: 12 }, "+0.00012345 BTC | ≈ $7.40"],
  ["50000000", { symbol: "NVDAX", decimals: 8, priceUsd: null }, "+0.5 NVDA | ≈ --"],
  ["25000000", null, "--"],
])("%s base units are cut, never rounded up or guessed", (amount, token = null, expected) => {
  const row = transfer(ends.outside, ends.me, { amount });
  expect(read(row, { token })).toBe(`Received | ${expected}`);
});

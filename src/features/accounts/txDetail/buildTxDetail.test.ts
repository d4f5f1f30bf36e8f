import { SOLANA_FEE_PAYER } from "@/core/constants";
import type { CctpBurn, CctpClaim } from "@/core/indexer/records";
import type { AssetTransfer } from "@/core/indexer/transfers";
import type { LuckyDrawGroup } from "@/features/luckydraw/model";
import { i18n } from "@/i18n/i18n";
import { GROWTH_ACCOUNTS } from "../growthAccounts";
import { swapSidesOf } from "../history/swapSides";
import { btc, drawLookup, ends, exchange, me, transfer, usdc } from "../testing/transfers";
import { buildTxDetail } from "./buildTxDetail";
import type { TxFacts } from "./model";
import { formatExchangeRate } from "./swapOrder";

const detailOf = (row: AssetTransfer, facts?: Partial<TxFacts>) =>
  buildTxDetail(i18n.t, {
    transfer: row,
    chainId: "base-sepolia",
    ownAddress: me,
    token: usdc,
    ...facts,
  });

test("a plain transfer names the other party and links to the explorer", () => {
  expect(detailOf(transfer(ends.friend, ends.me))).toMatchObject({
    title: "Transfer in details",
    amountDisplay: "+$25.00",
    network: "BASE SEPOLIA",
    counterpartyAddress: "0xfriend",
    explorerUrl: expect.stringMatching(/\/tx\/0xhash$/) as string,
    cctp: null,
  });
});

test.each([
  ["a payment from outside", ends.outside, ends.me, "10000", false],
  ["a fraction of a cent from outside", ends.outside, ends.me, "9999", true],
  ["a fraction of a cent from another user", ends.friend, ends.me, "1", false],
  ["a fraction of a cent to an outside wallet", ends.me, ends.outside, "1", false],
])("whether the address of %s may be bait", (_, from, to, amount, isUnsafeToPay) => {
  expect(detailOf(transfer(from, to, { amount }))).toMatchObject({ isUnsafeToPay });
});

test("a growth transfer is seen from either side, and keeps its title when it is a fee too", () => {
  const { vaultAddress } = GROWTH_ACCOUNTS[1];
  const deposit = transfer(ends.me, [vaultAddress, null], { flags: ["morpho-deposit"] });
  expect(detailOf(deposit, { accountAddress: vaultAddress })).toMatchObject({
    title: "Transfer from Cash Account details",
    amountDisplay: "+$25.00",
  });
  expect(detailOf({ ...deposit, flags: ["fee-collection", "morpho-deposit"] })).toMatchObject({
    title: "Transfer to Growth Account #2 details",
    amountDisplay: "-$25.00",
    isUnsafeToPay: true,
  });
});

test.each<[string, Partial<TxFacts>, (string | null)[]]>([
  ["cctp-burn", {}, ["BASE SEPOLIA", null, null, null]],
  [
    "cctp-burn",
    { burn: { destinationDomain: 5, maxFee: "500" } as CctpBurn },
    ["BASE SEPOLIA", "SOLANA", "0.0005 USDC", null],
  ],
  ["cctp-claim", {}, [null, "BASE SEPOLIA", null, null]],
  [
    "cctp-claim",
    { claim: { sourceDomain: 0, feeCollected: "0" } as CctpClaim },
    ["ETHEREUM", "BASE SEPOLIA", null, "0 USDC"],
  ],
])("a %s with %j", (flag, facts, [fromNetwork, toNetwork, maxFee, moveFee]) => {
  expect(detailOf(transfer(ends.me, ends.nowhere, { flags: [flag] }), facts)).toMatchObject({
    cctp: { fromNetwork, toNetwork, maxFee, moveFee },
  });
});

test("the network fee of a move is a fee, and no move of its own", () => {
  const fee = transfer(ends.me, [SOLANA_FEE_PAYER, null], { flags: ["cctp-burn"] });
  expect(detailOf(fee)).toMatchObject({ title: "Fee", amountDisplay: "-$25.00", cctp: null });
});

describe("a swap", () => {
  const purchase = exchange(["0xUSDC", "100000000"], ["0xbtc", "150000"]);
  const paid = transfer(ends.me, ends.outside, { flags: ["swap-in"] });
  const received = transfer(ends.outside, ends.me, { tokenAddress: "0xbtc", flags: ["swap-out"] });
  const noFigures = { pairLabel: "", baseAmount: "", quoteAmount: "", exchangeRate: null };

  test.each([
    [paid, usdc, btc],
    [received, btc, usdc],
  ])("reads the same from both of its transfers", (row, token, otherToken) => {
    expect(detailOf(row, { exchange: purchase, token, otherToken })).toMatchObject({
      side: "buy",
      pairLabel: "BTC/USDC",
      baseAmount: "0.0015 BTC",
      quoteAmount: "100 USDC",
      exchangeRate: "1 BTC ≈ 66666.67 USDC",
    });
  });

  test("shows no figures while the other token is unknown", () => {
    expect(detailOf(paid, { exchange: purchase })).toMatchObject({ ...noFigures, side: "buy" });
  });

  test("may have been paid in the chain's own coin, which has no address", () => {
    const { own, other } = swapSidesOf({ ...purchase, fromToken: null }, "0xbtc");
    expect([own.amount, other.tokenAddress]).toEqual(["150000", null]);
  });

  test("is neither a purchase nor a sale while its own token is unknown", () => {
    const sale = exchange(["0xbtc", "50000000"], ["0xusdc", "30000000000"]);
    const facts = { exchange: sale, token: null, otherToken: usdc };
    expect(detailOf({ ...paid, tokenAddress: "0xbtc" }, facts)).toMatchObject({
      ...noFigures,
      side: null,
    });
  });

  test("has no rate when its base amount reads 0", () => {
    const facts = { exchange: { ...purchase, toAmount: "5" }, otherToken: { ...btc, decimals: 9 } };
    expect(detailOf(paid, facts)).toMatchObject({ baseAmount: "0 BTC", exchangeRate: null });
  });

  test.each([
    ["1000.005", "1000.01"],
    ["2000", "2000"],
    ["12.3456789", "12.3457"],
    ["0.000123456", "0.0001235"],
    ["0.0000000123456", "0.00000001235"],
    ["0", "0"],
    ["Infinity", "0"],
  ])("writes the rate %s as %s", (rate, expected) => {
    expect(formatExchangeRate(rate)).toBe(expected);
  });
});

describe("a lucky draw", () => {
  const draw: LuckyDrawGroup = {
    id: "group-1",
    shareCode: "CODE",
    status: "ACTIVE",
    type: "SCHEDULED",
    splitType: "EQUAL",
    totalRewards: "7",
    luckydrawCount: 2,
    tokenInfo: btc,
    joinedCount: 4,
  };

  test.each<[Partial<TxFacts>, string, string, string | null]>([
    [{}, "Lucky draw details", "unknown", null],
    [
      { vaultLookup: drawLookup(false), draw },
      "Lucky draw claimed details",
      "prize_won",
      "Scheduled Draw",
    ],
    [{ vaultLookup: drawLookup(true) }, "Lucky draw return details", "frozen_returned", null],
  ])("tells a prize from a return", (facts, title, subtype, rewardFrom) => {
    const detail = detailOf(transfer(ends.draw, ends.me), facts);
    expect(detail).toMatchObject({ title, subtype, rewardFrom, rewardAmount: "$25.00" });
  });

  test.each<[Partial<TxFacts>, object]>([
    [
      { draw, token: btc },
      {
        totalPrizePool: "0.00000007 BTC",
        rewardPerWinner: "0.00000003 BTC",
        entryLimit: { joined: 4, max: null },
      },
    ],
    [{ draw: { ...draw, splitType: "RANDOM" } }, { rewardPerWinner: null }],
    [{ draw: { ...draw, totalRewards: "", tokenInfo: usdc } }, { totalPrizePool: "25.00 USDC" }],
    [{}, { drawType: null, totalPrizePool: "25.00 USDC", numberOfWinners: 0 }],
    [{ token: null }, { totalPrizePool: "--", amountDisplay: "--" }],
  ])("that was created shows what is known of it", (facts, expected) => {
    expect(detailOf(transfer(ends.me, ends.draw), facts)).toMatchObject(expected);
  });
});

import { grandPrizeWinnerOf, prizeColumnsOf, topTokenTierOf } from "../detail/heroValues";
import { topPrizeText } from "../help/helpTexts";
import { describeReward } from "../reveal/reward";
import { campaign, tier, tokenTier } from "../testing/records";
import {
  formatPrizeAmount,
  formatPrizePoolDisplay,
  getNonStablecoinPrizeInfo,
  getStablecoinPoolUsd,
  getTimeUntilDescription,
} from "./prizeTexts";
import { describePrizePool } from "./prizeValues";
import { boostWinningRateBlend, combineOdds, getBoostedWinningPercent } from "./winningRate";

const dollars = (amount: number, winners = 1) => tokenTier("USDC", `${amount}000000`, 6, winners);
const bitcoin = tokenTier("BTC", "1000000", 8);
const nvidia = { ...tokenTier("NVDA", "200000000", 8), rankIndex: 2 };
const points = tier({ rewardAssetType: "POINTS", rewardValue: "500", winners: 10 });
const entries = tier({ rewardAssetType: "ENTRIES_AWARD", entriesAward: 50 });

test.each([
  ["$3 / 5,000 pts", [dollars(1, 3), points]],
  ["$1,100 / 0.01 BTC", [dollars(1000), bitcoin, dollars(50, 2)]],
  ["$1.123", [tokenTier("USDC", "1123456", 6)]],
  ["9.007199254740993001 ETH", [tokenTier("ETH", "9007199254740993001", 18)]],
  ["--", [entries, tokenTier("USDC", "much", 6)]],
])("a pool reads %s", (text, tiers) => expect(formatPrizePoolDisplay(tiers)).toBe(text));

test("a pool splits into its dollars and its first other token", () => {
  const tiers = [dollars(100, 2), bitcoin, nvidia, points];
  expect(getStablecoinPoolUsd(tiers)).toBe(200);
  expect(getNonStablecoinPrizeInfo(tiers)).toMatchObject({ symbol: "BTC", totalRaw: "1000000" });
  expect(formatPrizePoolDisplay([points], { tokenOnly: true })).toBe("--");
  expect(["2500", "abc"].map(formatPrizeAmount)).toEqual(["$2,500", "$abc"]);
});

test("every token is valued at its own price, and an unpriced one keeps the pool in tokens", () => {
  const tiers = [nvidia, bitcoin, { ...dollars(25), rankIndex: 3 }, { ...entries, rankIndex: 4 }];
  const both = { BTC: "60000", NVDA: "180" };
  const one = { BTC: "60000", NVDA: null };
  const inTokens = "2 NVDA / 0.01 BTC / $25";
  const amounts = (prices: typeof both | typeof one) =>
    prizeColumnsOf(tiers, prices).map(({ amount }) => amount);

  expect(amounts(both)).toEqual(["$600", "$360", "$25", "50 entries"]);
  expect(describePrizePool(tiers, both)).toEqual({ prizePool: "$985", prizePoolToken: inTokens });
  expect(amounts(one)).toEqual(["$600", "2 NVDA", "$25", "50 entries"]);
  expect(describePrizePool(tiers, one)).toEqual({ prizePool: inTokens, prizePoolToken: null });
  expect(describePrizePool([dollars(25)], {})).toEqual({ prizePool: "$25", prizePoolToken: null });

  expect(topPrizeText(campaign({ prizeTiers: tiers }), both)).toBe("$600 BTC");
  expect(topPrizeText(campaign({ prizeTiers: [entries] }), both)).toBe("--");

  const items = [{ username: "", rewardAmount: "1000000" }];
  const results = { items, prizeTiers: tiers, hasMore: false, totalWinners: 1 };
  const winner = { username: "Anonymous", tokenSymbol: "BTC" };
  const shown = (priceUsd: string | null) =>
    grandPrizeWinnerOf(results, { symbol: "BTC", decimals: 8, priceUsd });
  expect(topTokenTierOf(results)).toBe(bitcoin);
  expect(shown("60000")).toEqual({ ...winner, amountDisplay: "$600.00" });
  expect(shown(null)).toEqual({ ...winner, amountDisplay: "0.01" });
});

test("an amount that a reply leaves empty is unknown, not zero", () => {
  const tiers = [tokenTier("BTC", "", 8), { ...dollars(25), rankIndex: 2 }];
  const prices = { BTC: "60000" };
  expect(describePrizePool(tiers, prices)).toEqual({ prizePool: "$25", prizePoolToken: null });
  expect(topPrizeText(campaign({ prizeTiers: tiers }), prices)).toBe("--");

  const token = { symbol: "USDC", decimals: 6, priceUsd: null };
  const items = [{ username: "bo", rewardAmount: "" }];
  const results = { items, prizeTiers: tiers, hasMore: false, totalWinners: 1 };
  expect(grandPrizeWinnerOf(results, token)).toMatchObject({ amountDisplay: "--" });
  expect(describeReward("", token).amount).toBeNull();
});

test.each([
  [{}, 0],
  [{ a: 0.01 }, 13],
  [{ a: 0.2, b: 0.1 }, 56],
  [{ a: 0.99 }, 100],
  [{ a: 1, b: 0.3 }, 100],
])("odds of %j show as %i %%", (odds, percent) =>
  expect(getBoostedWinningPercent(combineOdds(odds))).toBe(percent),
);

test("the blended curve", () => expect(boostWinningRateBlend(0.25)).toBeCloseTo(0.3625));

test.each([
  [-1, "now"],
  [0.5, "in less than a minute"],
  [90, "in 1 hour"],
  [51 * 60, "in 2 days"],
])("%d minutes ahead is %s", (minutes, text) =>
  expect(getTimeUntilDescription(new Date(Date.now() + minutes * 60_000))).toBe(text),
);

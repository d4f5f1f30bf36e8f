import type { ExclusiveReward } from "./model";
import {
  describeTokenPrize,
  isRealPrize,
  prizeFromParams,
  prizeOf,
  prizeParamsOf,
} from "./wonPrize";

const token = (amount: unknown, symbol: string, decimals: number): ExclusiveReward => ({
  rewardAssetType: "TOKEN",
  amount,
  tokenPresentation: { symbol, decimals },
});

test.each([
  [token("1509999", "USDC", 6), null, "$1.50", null],
  [token("100000", "cbBTC", 8), "100000", "0.001 BTC", "$100.00"],
  [token("100000", "cbBTC", 8), null, "0.001 BTC", null],
  [token(15, "USDC", 6), null, "$0.00", null],
])(
  "%j at the price %p reads %s, in the banner and on the prize page",
  (reward, price, figure, worth) => {
    for (const prize of [prizeOf(reward), prizeFromParams(prizeParamsOf(reward, "id"))]) {
      expect(describeTokenPrize(prize, price)).toEqual({ figure, worth });
    }
  },
);

test.each([
  [{ rewardAssetType: "FRIDAY_DRAW_ENTRIES_AWARD", rewardEntries: "20" }, true],
  [{ rewardAssetType: "FRIDAY_DRAW_ENTRIES_AWARD", rewardEntries: "", rewardAmount: "5" }, false],
  [{ rewardAmount: "1" }, true],
  [{ rewardAmount: "" }, false],
])("%j is a real prize: %p", (params, isReal) => {
  expect(isRealPrize(prizeFromParams(params))).toBe(isReal);
});

test.each([
  [{ rewardTokenDecimals: "0" }, "1.5 SOL"],
  [{ rewardTokenDecimals: "-1.5" }, "1.5 SOL"],
  [{ rewardTokenSymbol: ["SOL", "BTC"] as never }, "1.5 "],
])("the unusable parameter %j falls back to its default", (params, figure) => {
  const prize = prizeFromParams({ rewardAmount: "1500000", rewardTokenSymbol: "SOL", ...params });
  expect(describeTokenPrize(prize, null).figure).toBe(figure);
});

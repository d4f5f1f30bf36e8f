import type { ExclusivePrizeTier } from "./model";
import {
  aggregatePrizePool,
  buildNonStableTooltipText,
  formatTierDisplay,
  formatTokenPoolText,
  formatUsdInteger,
  resolvePrizeTier,
} from "./prizePool";

const tier = (symbol: string, rewardAmount: string, winners?: number): ExclusivePrizeTier => ({
  id: symbol,
  rankIndex: 1,
  name: symbol,
  rewardAssetType: "TOKEN",
  chainType: "BASE_MAINNET",
  rewardTokenAddress: "0x1",
  rewardAmount,
  winners: winners ?? null,
});

const usdc = tier("USDC", "1000000", 3);
const btc = tier("BTC", "100000", 1);
const entries = { ...tier("", "20"), rewardAssetType: "FRIDAY_DRAW_ENTRIES_AWARD" as const };

const poolOf = (tiers: ExclusivePrizeTier[], priceUsd: string | null = "100000") =>
  aggregatePrizePool(
    tiers.map((one) =>
      resolvePrizeTier(one, ({ name: symbol }) => ({
        symbol,
        displaySymbol: symbol,
        decimals: symbol === "BTC" ? 8 : 6,
        priceUsd,
      })),
    ),
  );

test.each([
  [
    "dollars, bitcoin and entries",
    poolOf([usdc, btc, entries]),
    "103",
    "$3 / 0.001 BTC",
    "0.001 BTC",
  ],
  [
    "the same without a price",
    poolOf([btc, usdc, entries], null),
    null,
    "$3 / 0.001 BTC",
    "0.001 BTC",
  ],
  ["one token twice", poolOf([btc, tier("BTC", "50000", 3)]), "250", "0.0025 BTC", "0.0025 BTC"],
  [
    "two stablecoins",
    poolOf([tier("USDC", "10100000", 1), tier("DAI", "1000000", 1500)]),
    "1510.1",
    "$10.1 / $1,500",
    null,
  ],
  ["no winners", poolOf([tier("USDC", "1000000", 0)]), "0", "$0", null],
  ["an unknown number of winners", poolOf([usdc, tier("BTC", "1")]), null, "$3", null],
  ["a tier without a chain", poolOf([{ ...usdc, chainType: null }, usdc]), null, "$3", null],
  ["an unknown amount", poolOf([usdc, tier("BTC", "", 1)]), null, "$3", null],
  ["only entries", poolOf([entries]), "0", "", null],
])("a pool of %s", (_, pool, totalUsd, poolText, tooltip) => {
  expect(pool.totalUsd).toBe(totalUsd);
  expect(formatTokenPoolText(pool)).toBe(poolText);
  expect(buildNonStableTooltipText(pool)).toBe(tooltip);
});

test("a tier shows dollars where it can", () => {
  const { tiers } = poolOf([usdc, btc, entries, { ...usdc, rewardTokenAddress: 5 }]);
  expect([...tiers, ...poolOf([btc], null).tiers].map(formatTierDisplay)).toEqual([
    { primary: "$1", secondary: null, trailingSymbol: null },
    { primary: "$100", secondary: "0.001 BTC", trailingSymbol: "BTC" },
    null,
    { primary: "1000000 (raw)", secondary: null, trailingSymbol: null },
    { primary: "0.001 BTC", secondary: null, trailingSymbol: null },
  ]);
  expect([1234.5, "1000", "many"].map(formatUsdInteger)).toEqual(["$1,235", "$1,000", "$many"]);
});

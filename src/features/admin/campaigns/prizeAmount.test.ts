import { decimalSign } from "@/device/locale";
import { amountOf, decimalNumberOf, wholeNumberOf } from "./figures";
import {
  emptyPrize,
  fillMissingTokens,
  handleInputValueChange as type,
  handleModeChange,
  hydratePrizeTierTokenMetadata as hydrate,
  prizeProblem,
  toTokenTier,
  updateTokenPrizeTiers,
  type PrizeEdit,
  type PrizeTokenInfo,
} from "./prizeAmount";

const usdc: PrizeTokenInfo = {
  tokenAddress: "0xUSDC",
  symbol: "USDC",
  decimals: 6,
  chainType: "BASE_MAINNET",
  priceUsd: "1",
};
const bitcoin: PrizeTokenInfo = {
  ...usdc,
  tokenAddress: "0xBTC",
  symbol: "cbBTC",
  decimals: 8,
  priceUsd: "100000",
};
const unpriced = (token: PrizeTokenInfo) => ({ ...token, priceUsd: null });

const points: PrizeEdit = { ...emptyPrize, name: "Gold", rankIndex: 2, rewardAssetType: "POINTS" };
const tierOf = (token: PrizeTokenInfo, rewardAmount = "1000000") =>
  toTokenTier({ ...points, rewardAmount }, token);
const inUsd = (tier: PrizeEdit) => handleModeChange(tier, "usd");
const switched = (tier: PrizeEdit, token: PrizeTokenInfo) =>
  updateTokenPrizeTiers([tier], token)[0]!;
const stateOf = (tier: PrizeEdit) =>
  `${tier.rewardInputValue} ${tier.rewardInputMode} = ${tier.rewardAmount}`;

jest.mock("@/device/locale", () => ({
  ...jest.requireActual("@/device/locale"),
  decimalSign: jest.fn(() => "."),
}));

test.each<[string, PrizeEdit, string]>([
  ["typed tokens", type(tierOf(usdc), "1.5"), "1.5 token = 1500000"],
  ["typed dollars", type(inUsd(tierOf(bitcoin)), "10"), "10 usd = 10000"],
  ["an exponent", type(tierOf(usdc), "1e3"), "1e3 token = 1000000000"],
  ["a change of unit", inUsd(tierOf(bitcoin, "1234")), "1.23 usd = 1234"],
  [
    "a change of unit and back",
    handleModeChange(inUsd(tierOf(bitcoin, "1234")), "token"),
    "0.00001234 token = 1234",
  ],
  ["dollars without a price", inUsd(tierOf(unpriced(bitcoin))), " usd = 1000000"],
  ["another token", switched(tierOf(usdc), bitcoin), "0.01 token = 1000000"],
  [
    "another token for typed dollars",
    switched(type(inUsd(tierOf(usdc)), "500"), bitcoin),
    "500 usd = 500000",
  ],
  [
    "another token without a price",
    switched(type(inUsd(tierOf(usdc)), "500"), unpriced(bitcoin)),
    "5 token = 500000000",
  ],
  ["points that become tokens", tierOf(usdc, "1000"), "0.001 token = 1000"],
  ["a figure that is no number of units", tierOf(usdc, "2.5"), " token = "],
])("what is shown is what is held: %s", (_, tier, state) => {
  expect(stateOf(tier)).toBe(state);
  expect(prizeProblem([tier])).toBeUndefined();
});

test("a new price changes the dollars that are shown, never the units", () => {
  const tier = switched(type(inUsd(tierOf(usdc)), "500"), bitcoin);
  const dearer = { ...bitcoin, priceUsd: "200000" };
  expect(stateOf(switched(hydrate([tier], () => dearer)[0]!, dearer))).toBe("1000 usd = 500000");
});

test.each(["", "abc", "1,000.50", "-5", "."])("%j is not taken, and stops the save", (text) => {
  const tier = type(tierOf(usdc), text);
  expect(tier.rewardAmount).toBe("1000000");
  expect(prizeProblem([points, tier])).toContain('"Gold" (rank 2)');
  expect(prizeProblem([type(tier, "2")])).toBeUndefined();
});

test("dollars typed before the price is known still stop the save once it arrives", () => {
  const tier = type(inUsd(tierOf(unpriced(usdc))), "500");
  const later = hydrate([tier], () => usdc);
  expect(stateOf(later[0]!)).toBe("500 usd = 1000000");
  expect(prizeProblem(later)).toBeDefined();
});

test("the token list supplies the decimals that the record lacked", () => {
  const bare = toTokenTier(
    { ...points, rewardAmount: "100000", rewardTokenAddress: "0xBTC" },
    null,
  );
  // Until then no amount is shown or taken, or half a bitcoin would be saved as 0.005.
  expect(stateOf(bare)).toBe(" token = 100000");
  const early = type(bare, "0.5");
  expect(early.rewardAmount).toBe("100000");
  expect(prizeProblem([early])).toContain("couldn't be looked up yet");

  const [tier] = hydrate([bare], () => bitcoin);
  expect(tier!.rewardInputValue).toBe("0.001");
  expect(type(tier!, "0.5").rewardAmount).toBe("50000000");
  expect(hydrate([tier!], () => bitcoin)[0]).toBe(tier);
});

test("the token list corrects the decimals of the record, or 1 BTC would be saved as 10", () => {
  const [tier] = hydrate([tierOf({ ...bitcoin, decimals: 9 }, "50000000")], () => bitcoin);
  expect(tier!.rewardInputValue).toBe("0.5");
  expect(type(tier!, "1").rewardAmount).toBe("100000000");
});

test("a token that nobody picked goes only to tiers without one", () => {
  const tiers = [tierOf(bitcoin), toTokenTier(points, null), points];
  const addresses = fillMissingTokens(tiers, usdc).map((tier) => tier.rewardTokenAddress);
  expect(addresses).toEqual(["0xBTC", "0xUSDC", ""]);
});

test.each([
  ["1,000", 1000, 1000],
  ["1,000,000", 1_000_000, 1_000_000],
  ["1,000.50", 1000, 1000.5],
  ["2,5", 2, 2.5],
  ["1,0000", 1, 1],
])("%s is the whole number %d and the decimal number %d", (text, whole, decimal) => {
  expect([wholeNumberOf(text), decimalNumberOf(text)]).toEqual([whole, decimal]);
});

test("a comma is read as the decimal point unless it may separate thousands", () => {
  expect([amountOf("2,5"), decimalNumberOf("0,125")]).toEqual(["2.5", 0.125]);
  expect(["1,000", "1,000.50", "1.000,50"].map(amountOf)).toEqual([null, null, null]);
  jest.mocked(decimalSign).mockReturnValue(",");
  expect(amountOf("1,000")).toBe("1");
});

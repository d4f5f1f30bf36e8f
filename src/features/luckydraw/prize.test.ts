import { describePrize } from "./prize";
import { describeClaimedPrize } from "./reveal/claimedPrize";

const btc = { symbol: "cbBTC", decimals: 8, priceUsd: "60000" };

test.each([
  [{ symbol: "USDC", decimals: 6, priceUsd: "1" }, "12345678", "12.34 USDC", "$12.34", "$12.34"],
  [btc, "1000000", "0.01 BTC", "$600.00", "$600.00"],
  [{ ...btc, priceUsd: null }, "1000000", "0.01 BTC", "--", "0.01 BTC"],
  [null, "1000000", "--", "--", "--"],
])("%j, %s reads %s", (token, amount, amountWithSymbol, formattedUsdValue, worth) => {
  expect(describePrize(token, amount)).toMatchObject({
    amountWithSymbol,
    formattedUsdValue,
    worth,
  });
});

test.each([
  ["USDC", "12.5", "12.50 USDC", "$12.50", "Cash"],
  ["cbBTC", "7500", "0.125 BTC", "0.125 BTC ≈ $7,500.00", "Bitcoin"],
  ["NVDAX", "", "0.125 NVDA", "0.125 NVDA", "Stock"],
])("a claimed prize in %s worth '%s'", (tokenSymbol, rewardUsdValue, tokens, worth, account) => {
  const params = { tokenSymbol, rewardUsdValue, rewardAmount: "12500000", creatorName: "bo" };
  expect(describeClaimedPrize(params)).toMatchObject({
    tokens,
    shareMessage: `I just won ${worth} from bo's Lucky Draw on Zorvi!`,
    accountKey: `addedTo${account}AccountTitle`,
  });
});

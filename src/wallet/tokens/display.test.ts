import { formatTokenDisplayValue, getTokenDisplaySymbol } from "./display";
import { getStockConfig, getStockDisplayName, STOCK_CONFIGS } from "./stocks";

test.each([
  ["cbBTC", "BTC"],
  ["nvdax", "NVDA"],
  ["SPYX", "SP500"],
  ["usdc", "usdc"],
  ["", ""],
  [undefined, undefined],
])("%s is displayed as %s", (symbol, shown) => {
  expect(getTokenDisplaySymbol(symbol)).toBe(shown);
});

test("the names of stocks", () => {
  expect(STOCK_CONFIGS.map(getStockDisplayName)).toEqual([
    "tokens.nvidia",
    "tokens.gold",
    "tokens.tesla",
    "tokens.sp500",
  ]);
  const gold = getStockConfig("gldx")!;
  expect(getStockDisplayName({ ...gold, ticker: "SLV", name: "Silver" })).toBe("Silver");
});

test.each<[Parameters<typeof formatTokenDisplayValue>, string]>([
  [["1500000"], "$1.50 in USDC"],
  [["0"], "$0.00 in USDC"],
  [[""], "$0.00 in USDC"],
  [["1.5"], "$0.00 in USDC"],
  [["1005000", 6, "SOL", 150], "$150.75 in SOL"],
])("%j", (amount, text) => {
  expect(formatTokenDisplayValue(...amount)).toBe(text);
});

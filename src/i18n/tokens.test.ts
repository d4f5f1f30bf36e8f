import {
  getTokenDetailLink,
  getTokenDisplayName,
  getTokenIcon,
  isBtcToken,
  TOKEN_SYMBOLS,
} from "./tokens";

test("a symbol is known in any case", () => {
  expect(getTokenIcon("cbbtc")).not.toBeNull();
  expect(getTokenDisplayName("nvdax", "NVDAx")).toBe("Nvidia");
  expect(getTokenDisplayName("USDC", "Dollars")).toBe("Dollars");
  expect(["btc", "cbBTC", "WBTC"].map(isBtcToken)).toEqual([true, true, false]);
});

test("every known token has a page, and unknown ones have none", () => {
  expect(TOKEN_SYMBOLS.map(getTokenDetailLink)).not.toContain(null);
  expect([getTokenIcon("ETH"), getTokenDetailLink("DAI")]).toEqual([null, null]);
});

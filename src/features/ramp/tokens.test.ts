import { getOnramperTokenId, parseOnramperTokenId } from "./tokens";

test("crypto ids map back to main nets, and only in their exact spelling", () => {
  expect(getOnramperTokenId("USDC", "solana-devnet")).toBe("usdc_solana");
  expect(getOnramperTokenId("usdc", "base")).toBeUndefined();
  expect(parseOnramperTokenId("usdc_base")).toEqual({ symbol: "USDC", chainId: "base" });
  expect(parseOnramperTokenId("USDC_BASE")).toBeUndefined();
});

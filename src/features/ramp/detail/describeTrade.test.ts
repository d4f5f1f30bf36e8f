import { describeTrade } from "./describeTrade";

test.each([
  [
    { transactionType: "sell", sourceCurrency: "usdc_solana", targetCurrency: "eur" },
    {
      amount: "-100 USDC",
      fiat: "≈ 95.2 EUR",
      wallet: "Solana: abcd...ijkl",
      explorerUrl: expect.stringContaining("/tx/h?cluster=devnet"),
    },
  ],
  [
    { targetCurrency: "eth" },
    { amount: "+95.2 ETH", fiat: undefined, wallet: "abcd...ijkl", explorerUrl: undefined },
  ],
  [{ outAmount: null }, { amount: "-- USDC", provider: "Onramper" }],
])("the detail of a trade with %j", (fields, texts) => {
  const trade = { inAmount: 100, outAmount: 95.2, walletAddress: "abcdefghijkl" };
  expect(describeTrade({ ...trade, transactionHash: "h", ...fields })).toMatchObject(texts);
});

import { historyFilterOf } from "./historyFilter";

const base = { wallet: "0xAnn", token: "0xUSDC" };
const solana = { wallet: "AnnOnSolana", token: "UsdcMint" };

test.each<[Parameters<typeof historyFilterOf>[0], object | null | undefined]>([
  [
    [base, solana],
    { walletAddresses: ["0xann", "AnnOnSolana"], tokenAddresses: ["0xusdc", "UsdcMint"] },
  ],
  [[null, solana], { walletAddress: "AnnOnSolana", tokenAddresses: ["UsdcMint"] }],
  [[base], { walletAddress: "0xann", tokenAddresses: ["0xusdc"] }],
  [[null], null],
  // One chain's transfers alone would look like all of them.
  [[base, undefined], undefined],
])("the history of %p asks in the indexer's letter case", (tokens, expected) => {
  const filter = historyFilterOf(tokens);
  if (expected) expect(filter).toMatchObject(expected);
  else expect(filter).toBe(expected);
});

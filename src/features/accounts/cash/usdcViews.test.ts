import { cashHistoryFilter } from "./usdcViews";

const base = { wallet: "0xAnn", token: "0xUSDC" };
const solana = { wallet: "AnnOnSolana", token: "UsdcMint" };

test.each<[...Parameters<typeof cashHistoryFilter>, object]>([
  [
    "total",
    { base, solana },
    { walletAddresses: ["0xann", "AnnOnSolana"], tokenAddresses: ["0xusdc", "UsdcMint"] },
  ],
  [
    "total",
    { base: { ...base, wallet: undefined }, solana },
    { walletAddresses: ["AnnOnSolana"], enabled: true },
  ],
  ["base", { base, solana }, { walletAddress: "0xann", tokenAddresses: ["0xusdc"] }],
  ["solana", { base, solana }, { walletAddress: "AnnOnSolana", tokenAddresses: ["UsdcMint"] }],
  ["solana", { base, solana: { ...solana, token: undefined } }, { enabled: false }],
])("the %s history asks in the indexer's letter case", (option, chains, expected) => {
  expect(cashHistoryFilter(option, chains)).toMatchObject(expected);
});

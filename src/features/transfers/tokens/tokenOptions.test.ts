import { buildLuckyDrawTokenOptions, getPreferredUsdChainId } from "./tokenOptions";

test.each([
  ["10.5", "10.5", "solana-devnet"],
  ["10.51", "10.5", "base-sepolia"],
  [undefined, undefined, "solana-devnet"],
  ["0.000001", null, "base-sepolia"],
])("with %s on Base and %s on Solana, USD is sent from %s", (base, solana, chainId) => {
  expect(getPreferredUsdChainId(base, solana)).toBe(chainId);
});

const both = { hasEVM: true, hasSolana: true };
const balancesOf = (...input: Parameters<typeof buildLuckyDrawTokenOptions>) =>
  Object.fromEntries(
    buildLuckyDrawTokenOptions(...input).map(({ id, balanceUsd }) => [id, balanceUsd]),
  );

test("USD comes first with one child per chain, then bitcoin and the stocks", () => {
  const options = buildLuckyDrawTokenOptions({
    ...both,
    baseUsdcBalanceUsd: "10.1",
    solanaUsdcBalanceUsd: "0.2",
    btcBalanceUsd: "300",
    stockBalances: { NVDAX: "90", GLDX: null },
  });
  expect(
    options.map(({ id, label, chainId, balanceUsd }) => [id, label, chainId, balanceUsd]),
  ).toEqual([
    ["usd", "USD", "base-sepolia", "10.3"],
    ["usdc-base", "USDC on Base Sepolia", "base-sepolia", "10.1"],
    ["usdc-solana", "USDC on Solana Devnet", "solana-devnet", "0.2"],
    ["btc-base", "Bitcoin", "base-sepolia", "300"],
    ["nvdax-solana", "Nvidia", "solana-devnet", "90"],
    ["gldx-solana", "Gold", "solana-devnet", null],
    ["tslax-solana", "Tesla", "solana-devnet", undefined],
    ["spyx-solana", "S&P 500", "solana-devnet", undefined],
  ]);
});

test("an unknown balance makes the sum unknown", () => {
  expect(balancesOf({ ...both, baseUsdcBalanceUsd: "5" })).toMatchObject({ usd: null });
  expect(
    balancesOf({ ...both, baseUsdcBalanceUsd: "5", solanaUsdcBalanceUsd: null }),
  ).toMatchObject({ usd: null, "usdc-base": "5", "usdc-solana": null });
});

test("only what the environment's chains hold is offered", () => {
  expect(Object.keys(balancesOf({ hasEVM: false, hasSolana: true }))).toEqual([
    "usd",
    "usdc-solana",
    "nvdax-solana",
    "gldx-solana",
    "tslax-solana",
    "spyx-solana",
  ]);
  expect(balancesOf({ hasEVM: false, hasSolana: false })).toEqual({});
});

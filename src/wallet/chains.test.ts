import type * as Chains from "./chains";
import type * as NetworkConfig from "./networkConfig";

function build(environment: string) {
  jest.resetModules();
  const before = process.env;
  process.env = { ...before, EXPO_PUBLIC_APP_ENV: environment };
  const chains = require("./chains") as typeof Chains;
  const network = () => require("./networkConfig") as typeof NetworkConfig;
  const constants = require("@/core/constants") as { APP_ENV: string };
  process.env = before;
  expect(constants.APP_ENV).toBe(environment);
  return { ...chains, network };
}

test.each([
  ["development", ["base-sepolia", "solana-devnet"], "base-sepolia", "solana-devnet", 84532],
  ["preview", ["base", "solana"], "base", "solana", 8453],
  ["production", ["base", "solana"], "base", "solana", 8453],
] as const)("%s works with its own chains only", (environment, ids, evm, solana, number) => {
  const chains = build(environment);
  expect(chains.getAvailableChains().map(({ id }) => id)).toEqual(ids);
  expect(chains.getDefaultChainConfig().id).toBe(evm);
  expect(chains.getSolanaChainId()).toBe(solana);
  for (const twin of ["base", "base-sepolia"] as const) {
    expect(chains.resolveActiveChainId(twin)).toBe(evm);
    expect(chains.getBlockExplorerTxUrl(twin, "0x1") !== null).toBe(twin === evm);
  }
  expect(chains.resolveActiveChainId("solana")).toBe(solana);
  expect(chains.getChainIdFromBackendName("BASE_SEPOLIA")).toBe(
    environment === "development" ? "base-sepolia" : null,
  );
  expect(chains.network().config.chain.id).toBe(number);
});

test("an unknown environment has no chains, and the app refuses to start in it", () => {
  const chains = build("staging");
  expect(chains.getAvailableChains()).toEqual([]);
  expect([chains.getDefaultChainId(), chains.getSolanaChainId()]).toEqual(["base", "solana"]);
  expect(() => chains.getDefaultChainConfig()).toThrow(
    "Default chain config not found for staging",
  );
  expect(chains.network).toThrow("Config for staging not found");
});

test("builds block explorer links", () => {
  const development = build("development");
  expect(development.getBlockExplorerTxUrl("solana-devnet", "sig")).toMatch(
    /\/tx\/sig\?cluster=devnet$/,
  );
  const production = build("production");
  expect(production.getBlockExplorerAddressUrl("solana", "mint")).toMatch(/\/token\/mint$/);
  expect(production.getBlockExplorerAddressUrl("base", "0x1")).toMatch(/\/address\/0x1$/);
});

test("maps chains to their backend, indexer and CCTP names", () => {
  const chains = build("production");
  expect(chains.getChainIdFromIndexerNetworkId("BASE-Mainnet")).toBe("base");
  expect(chains.getChainIdFromIndexerNetworkId("")).toBeNull();
  expect(chains.getChainDisplayName("SOLANA")).toBe("Solana");
  expect(chains.getChainDisplayName("ETHEREUM")).toBe("ETHEREUM");
  expect([0, 4, undefined].map(chains.getCctpDomainDisplayName)).toEqual([
    "Ethereum",
    "Domain 4",
    "",
  ]);
  expect([0, 5, 7, undefined].map(chains.getChainIdFromCctpDomain)).toEqual([
    "base",
    "solana",
    null,
    null,
  ]);
  expect([chains.NetworkIdMap["solana-mainnet"], chains.NetworkIdMap["base"]]).toEqual([
    "SOLANA",
    "BASE_MAINNET",
  ]);
});

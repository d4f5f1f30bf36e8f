import { fingerprint, readSources } from "./base/sources";
import contracts from "./base/contracts.json";
import { networks, tokenOf } from "./networks";

test("the compiled contracts are those of the sources", () => {
  // After a change of the sources: npx tsx sandbox/chains/base/compile.ts
  expect(contracts.sources).toBe(fingerprint(readSources()));
});

test("the settings name addresses that the chains know", () => {
  const testDollar = tokenOf(networks.test.base, "rUSD").address;
  expect(process.env.EXPO_PUBLIC_COLLATERAL_TOKEN_ADDRESS).toBe(testDollar);
});

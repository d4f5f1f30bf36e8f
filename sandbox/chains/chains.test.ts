import { staleContracts } from "./base/sources";
import { networks, tokenOf } from "./networks";

test("every contract is compiled from its current source (else: npm run contracts)", () => {
  expect(staleContracts()).toEqual([]);
});

test("the settings name addresses that the chains know", () => {
  const testDollar = tokenOf(networks.test.base, "rUSD").address;
  expect(process.env.EXPO_PUBLIC_COLLATERAL_TOKEN_ADDRESS).toBe(testDollar);
});

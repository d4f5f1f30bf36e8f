import type { Address, Chain } from "viem";
import { APP_ENV, COLLATERAL_TOKEN_ADDRESS, VAULT_ADDRESS } from "@/core/constants";
import { baseChain, baseSepoliaChain } from "./chains";

export interface NetworkConfig {
  /** The chain on which the users' smart accounts live. */
  chain: Chain;
  /** The ERC-4626 vault of the developer screens. */
  vault: Address;
  /** The token that backs the card on the chain. */
  creditCard: { collateralToken: { address: Address; symbol: string; decimals: number } };
}

const describe = (chain: Chain, collateralSymbol: string): NetworkConfig => ({
  chain,
  vault: VAULT_ADDRESS as Address,
  creditCard: {
    collateralToken: {
      address: COLLATERAL_TOKEN_ADDRESS as Address,
      symbol: collateralSymbol,
      decimals: 6,
    },
  },
});

export const allConfigs: Partial<Record<string, NetworkConfig>> = {
  development: describe(baseSepoliaChain, "rUSD"),
  preview: describe(baseChain, "rUSD"),
  production: describe(baseChain, "USDC"),
};

function current(): NetworkConfig {
  const found = allConfigs[APP_ENV];
  if (!found) throw new Error(`Config for ${APP_ENV} not found`);
  return found;
}

export const config = current();

import {
  GROWTH_ASSET_ADDRESS,
  GROWTH_FEE_COLLECTOR_ADDRESS,
  GROWTH_VAULT_1_ADDRESS,
  GROWTH_VAULT_2_ADDRESS,
} from "@/core/constants";
import type { Address } from "viem";

/** An ERC-4626 vault on Base main net in which users hold USDC. */
export interface GrowthAccount {
  id: "growth-1" | "growth-2";
  /** English only: screens show "accountDetail.growthAccount1" and "…2" instead. */
  label: string;
  vaultAddress: Address;
  assetAddress: Address;
  chainId: number;
  vaultName: string;
  curator: string;
}

export const BASE_CHAIN_ID = 8453;

const onBase = { assetAddress: GROWTH_ASSET_ADDRESS as Address, chainId: BASE_CHAIN_ID };

/** Routes name an account by its index in this list. */
export const GROWTH_ACCOUNTS: readonly [GrowthAccount, GrowthAccount] = [
  {
    ...onBase,
    id: "growth-1",
    label: "Growth Account #1",
    vaultAddress: GROWTH_VAULT_1_ADDRESS as Address,
    vaultName: "Steakhouse Prime USDC",
    curator: "Steakhouse",
  },
  {
    ...onBase,
    id: "growth-2",
    label: "Growth Account #2",
    vaultAddress: GROWTH_VAULT_2_ADDRESS as Address,
    vaultName: "Gauntlet USDC Prime",
    curator: "Gauntlet",
  },
];

/** Whether a withdrawal pays a share of its profit to `FEE_COLLECTOR_ADDRESS`. */
export const WITHDRAW_FEE_ENABLED: boolean = false;
export const WITHDRAW_FEE_RATE = 0.05;
export const FEE_COLLECTOR_ADDRESS = GROWTH_FEE_COLLECTOR_ADDRESS as Address;

export const EARNINGS_PERIODS = [
  { id: "1M", label: "1M", months: 1 },
  { id: "3M", label: "3M", months: 3 },
  { id: "1Y", label: "1Y", months: 12 },
] as const;
export type GrowthEarningsPeriod = (typeof EARNINGS_PERIODS)[number]["id"];

export const APY_PERIODS = [{ id: "Instant" }, { id: "7D" }, { id: "30D" }, { id: "90D" }] as const;
export type GrowthApyPeriod = (typeof APY_PERIODS)[number]["id"];

/** "#1" and "#2" by the vault's address in lower case. */
export const VAULT_LABEL_MAP = new Map(
  GROWTH_ACCOUNTS.map(({ vaultAddress }, index) => [vaultAddress.toLowerCase(), `#${index + 1}`]),
);

type MaybeAddress = string | null | undefined;
const labelOf = (address: MaybeAddress) =>
  address ? VAULT_LABEL_MAP.get(address.toLowerCase()) : undefined;

/** The label of whichever address is a growth vault; empty when neither is. */
export const resolveGrowthVaultLabel = (first: MaybeAddress, second: MaybeAddress) =>
  labelOf(first) ?? labelOf(second) ?? "";

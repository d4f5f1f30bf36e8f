/** A wallet's position in a vault, read from the chain, in base units. */
export interface GrowthVaultPosition {
  shares: bigint;
  assets: bigint;
  /** Less than `assets` while the vault has lent too much out. */
  maxWithdraw: bigint;
}

export interface GrowthVaultWarning {
  type: string;
  level: string;
}

/** APYs are fractions: 0.05 is 5 %. */
export interface GrowthVaultSummary {
  address: string;
  name: string | null;
  symbol: string | null;
  curatorName: string | null;
  netApy: number | null;
  instantNetApy: number | null;
  avgNetApy: number | null;
  dailyNetApy: number | null;
  weeklyNetApy: number | null;
  monthlyNetApy: number | null;
  quarterlyNetApy: number | null;
  totalAssetsUsd: number | null;
  sharePriceNumber: number | null;
  sharePriceUsd: number | null;
  liquidityUsd: number | null;
  warnings: GrowthVaultWarning[];
}

/** `x` is in seconds since 1970. Every list of points is sorted by it. */
export interface GrowthChartPoint {
  x: number;
  y: number;
}

export interface GrowthVaultHistory {
  apy: GrowthChartPoint[];
  netApy: GrowthChartPoint[];
}

export interface GrowthPositionState {
  timestamp: number;
  assets: string;
  assetsUsd: number;
  shares: string;
  /** The lifetime earnings. */
  pnlUsd: number | null;
  roe: number | null;
}

export interface GrowthPositionHistory {
  currentState: GrowthPositionState | null;
  yesterdayEarningsUsd: number | null;
  /** The position's value in dollars. */
  dataPoints: GrowthChartPoint[];
}

export interface GrowthUserRewards {
  claimableRewards: unknown[];
  claimPayloads: Record<string, unknown>;
}

export type GrowthTransferDirection = "deposit" | "withdraw";

export type VaultIndex = 0 | 1;

export const USDC_DECIMALS = 6;

/** The account that a route's `vault` parameter names. */
export const vaultIndexOf = (parameter: unknown): VaultIndex => (parameter === "1" ? 1 : 0);

/** The text keys of the accounts' names, by their index. */
export const ACCOUNT_NAME_KEYS = [
  "accountDetail.growthAccount1",
  "accountDetail.growthAccount2",
] as const;

/** The last part of each APY period's text keys. */
export const APY_PERIOD_KEYS = {
  Instant: "instant",
  "7D": "7d",
  "30D": "30d",
  "90D": "90d",
} as const;

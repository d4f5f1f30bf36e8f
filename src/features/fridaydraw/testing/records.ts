import type { FridayDrawCampaign, FridayDrawPrizeTier } from "../model";

export const tier = (fields: Partial<FridayDrawPrizeTier>): FridayDrawPrizeTier => ({
  id: "tier",
  rankIndex: 1,
  name: "Prize",
  nameI18n: null,
  winners: 1,
  rewardAssetType: "TOKEN",
  rewardValue: "0",
  tokenAddress: null,
  ...fields,
});

export const tokenTier = (symbol: string, rewardValue: string, decimals: number, winners = 1) =>
  tier({ rewardValue, winners, tokenPresentation: { symbol, decimals } });

export const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();

export const campaign = (fields: Partial<FridayDrawCampaign> = {}): FridayDrawCampaign => ({
  id: "campaign",
  name: "Drop",
  nameI18n: null,
  status: "ACTIVE",
  chainType: "BASE_SEPOLIA",
  startAt: inDays(-1),
  endAt: inDays(6),
  joinerCount: 0,
  vaultAccounts: [],
  prizeTiers: [],
  entrySourceDefinitions: [],
  ...fields,
});

import type {
  ExclusiveCampaign,
  ExclusiveEntrySource,
  ExclusiveEntrySourceType,
  ExclusivePrizeTier,
  ExclusiveRewardAssetType,
} from "@/features/ambassador/exclusive/model";
import { namedTokenOf } from "@/features/ambassador/exclusive/prizePool";
import { getMinimumSpendCents } from "@/features/ambassador/rewardRules";
import { div, formatNumber } from "@/i18n/format";
import {
  defaultBasics,
  editIdCounter,
  namesOf,
  type Basics,
  type Names,
} from "../campaigns/drafts";
import { nextRank } from "../campaigns/figures";
import {
  emptyPrize,
  isTokenTier,
  showAmount,
  toTokenTier,
  type PrizeEdit,
  type PrizeTokenInfo,
} from "../campaigns/prizeAmount";

export interface ExclusivePrizeTierEdit extends PrizeEdit {
  _key: string;
  nameI18n: Names;
  /** Empty for an award of entries. */
  winners: string;
  rewardAssetType: ExclusiveRewardAssetType;
}

export interface ExclusiveEntrySourceEdit {
  _key: string;
  sourceType: ExclusiveEntrySourceType;
  rewardEntries: string;
  minimumSpendUsd: string;
}

export interface ExclusiveCampaignFormValues extends Basics {
  nameI18n: Names;
  ambassadorShareRatioNumerator: string;
  ambassadorShareRatioDenominator: string;
  prizeTiers: ExclusivePrizeTierEdit[];
  entrySources: ExclusiveEntrySourceEdit[];
}

export const FIRST_SPEND = "VEVOZAVO_FIRST_SPEND";
export const ALL_ENTRY_SOURCE_TYPES: ExclusiveEntrySourceType[] = [
  "VEVOZAVO_CARD_ACTIVATE",
  FIRST_SPEND,
];
export const DEFAULT_FIRST_SPEND_MINIMUM_USD_INPUT = "0";

export const nextEditId = editIdCounter("daverizuz-edit-");

export function makeDefaultPrizeTier(rank: number): ExclusivePrizeTierEdit {
  const rankIndex = Math.max(rank, 1);
  return {
    ...emptyPrize,
    _key: nextEditId(),
    rankIndex,
    name: `Prize ${rankIndex}`,
    nameI18n: namesOf(),
    winners: "1",
    rewardAssetType: "TOKEN",
  };
}

export const makeDefaultEntrySource = (
  sourceType: ExclusiveEntrySourceType,
): ExclusiveEntrySourceEdit => ({
  _key: nextEditId(),
  sourceType,
  rewardEntries: "1",
  minimumSpendUsd: sourceType === FIRST_SPEND ? DEFAULT_FIRST_SPEND_MINIMUM_USD_INPUT : "",
});

export const makeDefaultForm = (): ExclusiveCampaignFormValues => ({
  ...defaultBasics(`Exclusive Draw ${Date.now().toString(36)}`),
  nameI18n: namesOf(),
  ambassadorShareRatioNumerator: "0",
  ambassadorShareRatioDenominator: "10",
  prizeTiers: [makeDefaultPrizeTier(1)],
  entrySources: ALL_ENTRY_SOURCE_TYPES.map(makeDefaultEntrySource),
});

export const tokenAddressOf = (tier: ExclusivePrizeTier | undefined) =>
  typeof tier?.rewardTokenAddress === "string" ? tier.rewardTokenAddress : "";

export function prizeTierToEdit(tier: ExclusivePrizeTier): ExclusivePrizeTierEdit {
  const token = namedTokenOf(tier);
  return showAmount({
    ...emptyPrize,
    _key: nextEditId(),
    rankIndex: tier.rankIndex,
    name: tier.name,
    nameI18n: namesOf(tier.nameI18n),
    winners: isTokenTier(tier) ? String(tier.winners ?? 1) : "",
    rewardAssetType: tier.rewardAssetType,
    chainType: tier.chainType ?? "",
    rewardTokenAddress: tokenAddressOf(tier),
    rewardAmount: tier.rewardAmount ?? "",
    rewardInputValue: tier.rewardAmount ?? "",
    tokenSymbol: token?.symbol ?? "",
    tokenDecimals: token?.decimals ?? emptyPrize.tokenDecimals,
  });
}

export const minimumSpendCentsToUsdInput = (cents: number) =>
  formatNumber(div(cents, 100), { precision: 2, trimTrailingZeros: true });

export const entrySourceToEdit = (source: ExclusiveEntrySource): ExclusiveEntrySourceEdit => ({
  _key: nextEditId(),
  sourceType: source.sourceType,
  rewardEntries: String(source.rewardEntries),
  minimumSpendUsd:
    source.sourceType === FIRST_SPEND
      ? minimumSpendCentsToUsdInput(getMinimumSpendCents(source))
      : "",
});

export const campaignDetailToForm = (campaign: ExclusiveCampaign): ExclusiveCampaignFormValues => ({
  name: campaign.name,
  nameI18n: namesOf(campaign.nameI18n),
  timezone: campaign.timezone,
  startAt: campaign.startAt,
  endAt: campaign.endAt,
  seed: campaign.seed,
  ambassadorShareRatioNumerator: String(campaign.ambassadorShareRatioNumerator),
  ambassadorShareRatioDenominator: String(campaign.ambassadorShareRatioDenominator),
  prizeTiers: campaign.prizeTiers.map(prizeTierToEdit),
  entrySources: campaign.entrySourceDefinitions.map(entrySourceToEdit),
});

/** The next rank, with the token, amount and unit of the first tier. */
export function makeNextPrizeTier(tiers: ExclusivePrizeTierEdit[]): ExclusivePrizeTierEdit {
  const blank = makeDefaultPrizeTier(nextRank(tiers));
  const { _key, rankIndex, name, nameI18n, winners, rewardAssetType } = blank;
  return showAmount({
    ...blank,
    ...tiers[0],
    _key,
    rankIndex,
    name,
    nameI18n,
    winners,
    rewardAssetType,
  });
}

/** The token of the first tier that has a known one. */
export function tokenOfTiers(tiers: ExclusivePrizeTierEdit[]): PrizeTokenInfo | undefined {
  const tier = tiers.find(
    (one) => isTokenTier(one) && one.chainType && one.rewardTokenAddress && one.tokenSymbol,
  );
  if (!tier) return undefined;
  const { rewardTokenAddress, tokenSymbol, tokenDecimals, chainType, priceUsd } = tier;
  return {
    tokenAddress: rewardTokenAddress,
    symbol: tokenSymbol,
    decimals: tokenDecimals,
    chainType,
    priceUsd,
  };
}

export function changeRewardType(
  tier: ExclusivePrizeTierEdit,
  rewardAssetType: ExclusiveRewardAssetType,
  token?: PrizeTokenInfo,
): ExclusivePrizeTierEdit {
  if (rewardAssetType === tier.rewardAssetType) return tier;
  if (rewardAssetType === "TOKEN")
    return toTokenTier({ ...tier, winners: tier.winners || "1" }, token);
  // The amount is emptied, or 1 USDC would become a million entries.
  return {
    ...tier,
    rewardAssetType,
    winners: "",
    rewardInputMode: "token",
    rewardAmount: "",
    rewardInputValue: "",
  };
}

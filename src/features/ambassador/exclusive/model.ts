/* The exclusive draw's records, which administration uses too. Times are ISO 8601 text. */

export type ExclusiveCampaignStatus =
  "DRAFT" | "READY" | "ACTIVE" | "LOCKED" | "DRAWING" | "DRAWN" | "TERMINATED" | "ARCHIVED";

export type ExclusiveRewardAssetType = "TOKEN" | "FRIDAY_DRAW_ENTRIES_AWARD";
export type ExclusiveEntrySourceType = "VEVOZAVO_CARD_ACTIVATE" | "VEVOZAVO_FIRST_SPEND";

export type ExclusiveNameI18n = Partial<Record<"en" | "zh" | "zh-TW", string>>;

/** Replies may leave out any of it, so read it with `namedTokenOf`. */
export interface TokenPresentation {
  symbol?: string | null;
  displaySymbol?: string | null;
  decimals?: number | null;
}

export interface ExclusivePrizeTier {
  id: string;
  /** Starts at 1. */
  rankIndex: number;
  name: string;
  nameI18n?: ExclusiveNameI18n | null;
  rewardAssetType: ExclusiveRewardAssetType;
  /** An award of entries has no limit. */
  winners?: number | null;
  /** The backend's name of the chain. */
  chainType?: string | null;
  /** Any value that is not a string counts as none. */
  rewardTokenAddress?: unknown;
  /** Per winner: base units of the token, or the number of entries. */
  rewardAmount: string;
  tokenPresentation?: TokenPresentation | null;
}

export interface ExclusiveEntrySource {
  sourceType: ExclusiveEntrySourceType;
  rewardEntries: number;
  /** Read it with `getMinimumSpendCents`. */
  metadata?: { minimumSpendCents?: unknown } | null;
}

export interface ExclusiveCampaign {
  id: string;
  name: string;
  nameI18n?: ExclusiveNameI18n | null;
  status: ExclusiveCampaignStatus;
  /** An IANA zone name. */
  timezone: string;
  startAt: string;
  endAt: string;
  /** The random seed of the draw. */
  seed: string;
  ambassadorShareRatioNumerator: number;
  ambassadorShareRatioDenominator: number;
  prizeTiers: ExclusivePrizeTier[];
  entrySourceDefinitions: ExclusiveEntrySource[];
  vaultAccounts: { chain: string; address: string }[];
  createdBy: string;
  createdAt: string;
  updatedAt: string;
  activatedAt?: string | null;
  closedAt?: string | null;
  drawStartedAt?: string | null;
  drawnAt?: string | null;
}

export interface ExclusiveReward {
  rewardAssetType: ExclusiveRewardAssetType;
  /** Base units of a token. Any value that is not a string counts as zero. */
  amount?: unknown;
  entries?: number | null;
  chainType?: string | null;
  tokenAddress?: unknown;
  tokenPresentation?: TokenPresentation | null;
}

/** The signed-in user's standing in one campaign. */
export interface ExclusiveUserState {
  campaignId: string;
  campaign?: ExclusiveCampaign | null;
  /** Null without a prize, and before the draw. */
  reward?: ExclusiveReward | null;
  claimDeadlineAt?: string | null;
  claimedAt?: string | null;
  activatedCardEntryAt?: string | null;
  firstSpendEntryAt?: string | null;
}

export interface MyExclusiveDraw {
  state: ExclusiveUserState | null;
  /** The campaign that a user without a state may see. */
  previewCampaign: ExclusiveCampaign | null;
}

/** "NOT_WINNER" turns into "NOT_WINNER_DRAWN" once the user has revealed the result. */
export type ExclusiveClaimStatus =
  "CAN_CLAIM" | "NOT_WINNER" | "ALREADY_CLAIMED" | "NOT_WINNER_DRAWN" | "CAMPAIGN_CLAIM_EXPIRED";

export interface ExclusiveWinner {
  username?: string | null;
  avatar?: string | null;
  /** In base units. */
  rewardAmount: string;
  claimedAt: string | null;
}

export interface ExclusiveWinnerGroup {
  prizeTierId: string;
  prizeTier: ExclusivePrizeTier;
  winnerCount: number;
  items: ExclusiveWinner[];
}

export interface ExclusiveGroupedResults {
  groups: ExclusiveWinnerGroup[];
  totalWinners: number;
}

import type { BackendChainName } from "@/wallet/chains";

/* Times are ISO 8601 texts, and token amounts are base units as text. */

export type FridayDrawCampaignStatus =
  "DRAFT" | "READY" | "ACTIVE" | "LOCKED" | "DRAWING" | "DRAWN" | "ARCHIVED" | "TERMINATED";

export type LocalizedName = { [Language in "en" | "zh" | "zh-TW"]?: string | undefined };

export interface FridayDrawCampaign {
  id: string;
  name: string;
  nameI18n: LocalizedName | null;
  status: FridayDrawCampaignStatus;
  chainType: BackendChainName;
  configJson?: FridayDrawConfig | null | undefined;
  timezone?: string | undefined;
  startAt: string;
  endAt: string;
  joinerCount: number;
  /** The three lists are empty in a campaign that came from the campaign list. */
  vaultAccounts: FridayDrawVaultAccount[];
  prizeTiers: FridayDrawPrizeTier[];
  entrySourceDefinitions: FridayDrawEntrySource[];
}

export interface FridayDrawConfig {
  minJoinPoints?: number;
  /** How long after `endAt` a prize can be claimed; three days when absent. */
  claimExpireSeconds?: number;
  coverImgUrl?: string;
}

export interface FridayDrawVaultAccount {
  chain: BackendChainName;
  address: string;
}

export type RewardAssetType = "TOKEN" | "POINTS" | "ENTRIES_AWARD";

export interface TokenPresentation {
  symbol: string;
  displaySymbol?: string | undefined;
  presentationSymbol?: string | undefined;
  decimals: number;
}

export interface FridayDrawPrizeTier {
  id: string;
  /** The lowest rank is the top prize. */
  rankIndex: number;
  name: string;
  nameI18n: LocalizedName | null;
  winners: number;
  alpha?: number | undefined;
  rewardAssetType: RewardAssetType;
  rewardCalcType?: string | undefined;
  /** What one winner gets: base units of the token, or points. Empty when the reply doesn't tell. */
  rewardValue: string;
  tokenAddress: string | null;
  tokenPresentation?: TokenPresentation | undefined;
  entriesAward?: number | undefined;
}

/** The activities elsewhere in the app that the backend verifies on request. */
export const VERIFIABLE_SOURCE_TYPES = [
  "VEVOZAVO_CARD_ACTIVATE",
  "VEVOZAVO_SPEND",
  "SWAP",
  "ONRAMPER",
  "GROWTH",
] as const;

export type FridayDrawEntrySourceType =
  | "JOIN"
  | "DAILY_CHECKIN"
  | "INVITE"
  | "RETWEET"
  | "PRIZE"
  | "AMBASSADOR_DAVERIZUZ"
  | "GRAND_SERIES"
  | "MANUAL"
  | (typeof VERIFIABLE_SOURCE_TYPES)[number];

/** The keys of all source types together. "Entires" is the backend's spelling. */
export interface EntrySourceMetadata {
  rewardEntriesByDay?: number[];
  maxRewardableCount?: number;
  extraEntiresWhenReachMax?: number;
  potentialEntiresForInvitee?: number;
  inviteePotentialEntriesForInvitee?: number;
  inviteePotentialEntiresForInvitee?: number;
  tweetUrl?: string;
  quoteText?: string;
  /** Some records have this in place of `quoteText`. */
  template?: string;
  campaignId?: string;
  ambassadorCampaignId?: string;
  campaignIds?: string[];
  minimumSpendCents?: number;
  minSwapValue?: number;
  acceptedOnramperTokens?: { onramperTokenId: string; minAmount: number }[];
  minAvgAccountValueOfLast3Days?: number;
}

/** One way to earn entries in a campaign. */
export interface FridayDrawEntrySource {
  id: string;
  sourceType: FridayDrawEntrySourceType;
  rewardEntries?: number | undefined;
  /** Only for the daily check-in. */
  rewardEntriesByDay?: number[] | undefined;
  metadata?: EntrySourceMetadata | undefined;
}

export interface FridayDrawParticipation {
  campaignId: string;
  totalEntries: number;
  checkinCount: number;
  /** Null means that the user has not joined. */
  joinedAt: string | null;
  lastCheckinAt: string | null;
  inviteCode: string | null;
  tasks: FridayDrawParticipationTask[];
  oddsByTier?: OddsByTier | undefined;
  /** Only in the record that a join writes into the cache. */
  userId?: string | undefined;
}

export interface FridayDrawParticipationTask {
  id: string;
  sourceType: FridayDrawEntrySourceType;
  rewardEntries?: number | undefined;
  metadata?: EntrySourceMetadata | undefined;
  completed: boolean;
  completionCount: number;
  role?: string | undefined;
}

export interface FridayDrawTierOdds {
  prizeTierId: string;
  /** From 0 to 1. */
  probability: number;
}

export type OddsByTier = Record<string, number>;

export interface FridayDrawReward {
  rewardAssetType: RewardAssetType;
  rewardCalcType: string;
  rewardValue: string;
  amount?: string | undefined;
  entriesAward?: number | undefined;
  tokenPresentation?: TokenPresentation | undefined;
}

export interface FridayDrawResult {
  userId: string;
  prizeTierId: string;
  rewardJson: FridayDrawReward;
  createdAt: string;
}

export interface FridayDrawMyResult {
  campaignId: string;
  isWinner: boolean;
  result: FridayDrawResult | null;
}

export interface FridayDrawClaimStatus {
  campaignId: string;
  /** "NOT_WINNER" turns into "NOT_WINNER_DRAWN" once the user has seen the result. */
  claimStatus:
    "CAN_CLAIM" | "NOT_WINNER" | "ALREADY_CLAIMED" | "NOT_WINNER_DRAWN" | "CAMPAIGN_CLAIM_EXPIRED";
  drawnAt?: string | null;
  rewardAmount?: string | null;
  operationHash?: string | null;
  alreadyClaimed?: boolean;
}

/** The series of campaigns that the app shows. */
export interface FridayDrawDisplaySeries {
  /** The series' id. */
  orgType: string | null;
  updatedAt: string | null;
  displayCardCount: 1 | 4;
}

/** The size of a full series, whose last campaign is the grand prize draw. */
export const SERIES_TOTAL_SLOTS = 4;
export const SUPPORTED_DISPLAY_CARD_COUNTS = [1, 4] as const;

export const normalizeDisplayCardCount = (value?: unknown) =>
  SUPPORTED_DISPLAY_CARD_COUNTS.find((count) => count === value) ?? SERIES_TOTAL_SLOTS;

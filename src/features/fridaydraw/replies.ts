import type { BackendChainName } from "@/wallet/chains";
import type { FridayDrawCampaignStatus, FridayDrawPrizeTier } from "./model";

/* What the backend answers to actions, and its lists of invitations and winners. */

export interface FridayDrawJoinResult {
  campaignId: string;
  userId: string;
  awardedEntries: number;
  totalEntries: number;
}

export interface FridayDrawCheckinResult extends FridayDrawJoinResult {
  lastCheckinAt: string;
}

export interface FridayDrawAssistResult {
  success: true;
  campaignId: string;
  inviterId: string;
  inviteeId: string;
  awardedEntries: number;
  reachedRewardLimit?: boolean;
}

/** A verified result with no `awardedEntries` means that the entries were given before. */
export interface FridayDrawVerifyResult extends FridayDrawJoinResult {
  verified: boolean;
}

export interface FridayDrawRedeemResult extends FridayDrawJoinResult {
  /** Anything but "AWARDED" and "ALREADY_CLAIMED" means not eligible. */
  status: string;
  detail?: unknown;
  campaigns?: { campaignId: string; status: string; entries: number; included: boolean }[];
}

export interface FridayDrawInvitation {
  inviteeId: string;
  inviteeUsername?: string | null;
  inviteeDisplayName?: string | null;
  inviterEntriesAwarded?: number | null;
}

export interface FridayDrawInviteStats {
  campaignId: string;
  inviterId: string;
  totalInvitations: number;
  totalEntriesEarned?: number;
  page: number;
  pageSize: number;
  hasMore: boolean;
  invitations?: FridayDrawInvitation[];
  inviteCode?: string | undefined;
}

export interface FridayDrawInviteLookup {
  campaignId: string;
  inviterId: string;
}

export interface FridayDrawInviter {
  id: string;
  username: string | null;
  displayName: string | null;
  avatarUrl: string | null;
}

/** A help that the user gave. */
export interface FridayDrawAssistRecord {
  campaignId: string;
  inviterId: string;
  inviteeId: string;
  assistedAt: string;
  rewardedAt: string | null;
  inviterEntriesAwarded?: number;
  inviteeEntriesAwarded?: number;
  inviteePotentialEntiresForInvitee?: number;
  inviteePotentialEntriesClaimed?: boolean;
  inviter?: FridayDrawInviter | undefined;
}

export interface FridayDrawAssistRecords {
  canAssistCurrentCampaign: boolean;
  hasAssistedInOtherCampaigns: boolean;
  records: FridayDrawAssistRecord[];
}

export interface FridayDrawWinnerItem {
  username?: string | null;
  avatar?: string | null;
  rewardAmount: string;
  claimedAt?: string | null;
}

export interface FridayDrawResultsPage {
  items: FridayDrawWinnerItem[];
  hasMore: boolean;
  nextCursor?: string | null | undefined;
  totalWinners: number;
  prizeTiers: FridayDrawPrizeTier[];
}

export interface FridayDrawResultGroup {
  prizeTierId: string;
  prizeTier: FridayDrawPrizeTier;
  winnerCount: number;
  items: FridayDrawWinnerItem[];
}

export interface FridayDrawGroupedResults {
  groups: FridayDrawResultGroup[];
  totalWinners: number;
}

export interface OverviewReward extends Omit<
  FridayDrawPrizeTier,
  "nameI18n" | "winners" | "entriesAward" | "tokenPresentation"
> {
  winners: number | null;
  entriesAward: number | null;
}

interface OverviewCampaign {
  campaignId: string;
  status: FridayDrawCampaignStatus;
}

export interface FridayDrawOverviewStats {
  active:
    | (OverviewCampaign & {
        chainType: BackendChainName;
        startAt: string;
        endAt: string;
        rewardConfig: OverviewReward[];
      })
    | null;
  /** The latest drawn campaign. "down" is the backend's spelling. */
  down: (OverviewCampaign & { endAt: string; winnerCount: number }) | null;
  next: (OverviewCampaign & { startAt: string }) | null;
  updatedAt: string;
}

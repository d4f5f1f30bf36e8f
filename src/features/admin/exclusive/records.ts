import type {
  ExclusiveEntrySource,
  ExclusiveNameI18n,
  ExclusivePrizeTier,
} from "@/features/ambassador/exclusive/model";

/** The body of both create and update. Its lists replace the campaign's. */
export interface ExclusiveCampaignPayload {
  name: string;
  nameI18n?: ExclusiveNameI18n | undefined;
  timezone: string;
  startAt: string;
  endAt: string;
  seed: string;
  ambassadorShareRatioNumerator: number;
  ambassadorShareRatioDenominator: number;
  prizeTiers: Omit<ExclusivePrizeTier, "id" | "tokenPresentation">[];
  entrySources: ExclusiveEntrySource[];
}

export interface ExclusiveParticipant {
  id: string;
  userId: string;
  totalEntries: number;
  ambassadorUserId: string;
  joinedAt?: string | null;
  activatedCardEntryAt?: string | null;
  firstSpendEntryAt?: string | null;
  drawnAt?: string | null;
  resultId?: string | null;
  prizeTierId?: string | null;
  claimedAt?: string | null;
}

export interface ExclusiveResult {
  id: string;
  userId: string;
  prizeTierRankIndex: number;
  prizeTierName: string;
  ambassadorUserId: string;
  userStateId: string;
  prizeTierId: string;
  rewardJson?: object | null;
  claimedAt?: string | null;
  createdAt: string;
}

export interface ExclusiveEntryVerifyResult {
  userId: string;
  verified: boolean;
  campaignId?: string | null;
  joinedCampaignId?: string | null;
  awardedEntries: number;
  totalEntries: number;
  /** Why nothing was awarded. */
  reason?: string | null;
}

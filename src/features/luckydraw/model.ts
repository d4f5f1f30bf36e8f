/*
 * The backend's records of lucky draws, which it calls groups. Token amounts are base units as text,
 * times are ISO 8601, and an optional field may be absent or null.
 */

export type LuckyDrawType = "INSTANT" | "SCHEDULED";
export type LuckyDrawSplitType = "RANDOM" | "EQUAL";
/** "CANCEL" stands for expired draws too. The request that cancels one says "CANCELLED". */
export type LuckyDrawGroupStatus = "DRAFT" | "ACTIVE" | "COMPLETED" | "CANCEL";

/** The backend sends further values while a joiner waits for the result. */
export type LuckyDrawClaimStatus =
  | "CAN_CLAIM"
  | "ALREADY_CLAIMED"
  | "NOT_WINNER"
  | "JOIN_WINDOW_CLOSED"
  | "GROUP_NOT_ACTIVE"
  | "NOT_JOINED"
  | "MISSING_START_TIME"
  | "NO_AVAILABLE"
  | "GROUP_EXPIRED"
  | (string & Record<never, never>);

export interface LuckyDrawUser {
  username?: string | null;
  avatar?: string | null;
}

export interface LuckyDrawJoiner {
  id: string;
  user?: LuckyDrawUser | null;
  joinedAt?: string | null;
}

export interface LuckyDrawWinner {
  id: string;
  user?: LuckyDrawUser | null;
  /** Null until the winner has claimed. */
  claimedAt?: string | null;
  rewardAmount?: string | null;
}

export interface ClaimedLuckyDraw {
  id: string;
  claimer?: LuckyDrawUser | null;
  claimedAt?: string | null;
  rewardAmount?: string | null;
}

export interface LuckyDrawGroup {
  id: string;
  shareCode: string;
  /** A group without a type is an instant one. */
  type?: LuckyDrawType | null;
  splitType?: LuckyDrawSplitType | null;
  status: LuckyDrawGroupStatus;
  /** The backend's name of the chain. */
  chainType?: string | null;
  tokenAddress?: string | null;
  tokenInfo?: { symbol: string; decimals: number } | null;
  totalRewards?: string | null;
  totalClaimedRewards?: string | null;
  /** The number of shares. */
  luckydrawCount?: number | null;
  claimedLuckyDrawCount?: number | null;
  /** Joiners who have opened their result. */
  drawnCount?: number | null;
  joinedCount?: number | null;
  /** Null or 0 means no limit. */
  maxJoinCount?: number | null;
  /** Joining ends and the draw starts. */
  startTime?: string | null;
  createdAt?: string | null;
  creatorUsername?: string | null;
  vaultAccountAddress?: string | null;
  claimedLuckyDraws?: ClaimedLuckyDraw[] | null;
  joiners?: LuckyDrawJoiner[] | null | undefined;
}

/** The share that the user holds. */
export interface UserLuckyDraw {
  id: string;
  rewardAmount?: string | null;
  /** The payout's transaction, once it is sent. */
  operationHash?: string | null;
  claimedAt?: string | null;
  /** "CLAIMED" once it is paid; anything else is pending. */
  status?: string | null;
}

export interface UserClaimStatusResponse {
  claimStatus?: LuckyDrawClaimStatus | null | undefined;
  /** The user has opened the result of a scheduled draw. */
  isDrawn?: boolean | null | undefined;
  userLuckyDraw?: UserLuckyDraw | null | undefined;
}

export interface DrawLuckyDrawResult extends UserClaimStatusResponse {
  won?: boolean | null;
}

export interface ClaimLuckyDrawResult {
  operationHash?: string | null | undefined;
  rewardAmount?: string | null | undefined;
}

export interface CancelActiveGroupResult {
  cancelledLuckyDraws?: unknown[] | null;
  remainingTotalRewards?: string | null;
}

export interface CreateDraftGroupRequest {
  chainType: string;
  tokenAddress: string;
  type: LuckyDrawType;
  splitType: LuckyDrawSplitType;
  maxJoinCount?: number | undefined;
  startDelaySeconds?: number | undefined;
}

export interface ActivateGroupRequest {
  groupId: string;
  /** One amount for each share. They add up to what the vault was funded with. */
  rewardAmounts: string[];
}

export interface CursorPage<Item> {
  data: Item[];
  hasMore: boolean;
  nextCursor?: string | null;
}

export interface PageParams {
  cursor?: string | undefined;
  limit?: number | undefined;
}

export interface MyGroupsParams extends PageParams {
  status?: LuckyDrawGroupStatus | undefined;
}

export interface JoinedLuckyDraw {
  group: LuckyDrawGroup;
  /** "CLAIMED" when the user's share is paid. */
  claimStatus?: string | null;
}

export interface LuckyDrawWeeklyStats {
  totalPrizePoolUsd?: number | null;
  totalParticipation?: number | null;
}

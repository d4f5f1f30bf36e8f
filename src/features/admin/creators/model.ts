/* Amounts are US cents as decimal text ("1250" is $12.50). Times are ISO 8601 text. */

export interface AdminAmbassadorListItem {
  userId: string;
  email?: string | null;
  inviteCode: string;
  referralCount: number;
  totalUnpaidUsdCents: string;
  totalPaidUsdCents: string;
  ambassadorSinceAt: string;
}

/** One creator's reward account. */
export interface AmbassadorRewardLedger {
  ambassadorUserId: string;
  username?: string | null;
  email?: string | null;
  /** `chain` is the backend's name of the chain. */
  wallets?: { chain: string; walletType: string; address: string }[] | null;
  totalEarnedUsdCents: string;
  totalPaidUsdCents: string;
  totalUnpaidUsdCents: string;
  totalCardActivationCount?: number | null;
  totalCardActivationEarnedUsdCents?: string | null;
  totalFirstSpendCount?: number | null;
  totalFirstSpendEarnedUsdCents?: string | null;
  totalFeeCollectionEarnedUsdCents?: string | null;
  totalExclusiveDaverizuzWinShareEarnedUsdCents?: string | null;
  totalUplineEarnedUsdCents?: string | null;
  totalDownlineCardActivationMilestoneEarnedUsdCents?: string | null;
  createdAt?: string | null;
}

export interface AmbassadorRewardPayout {
  payoutId: string;
}

export interface PayoutRequest {
  ambassadorUserId: string;
  requestedUsdCents: string;
}

export interface PayoutCompletion {
  txHash: string;
  /** The backend's name of the chain. */
  chainType: string;
  tokenAddress: string;
}

export interface AmbassadorSimulationResult {
  userId: string;
  ambassadorReward: {
    rewarded: boolean;
    alreadyRewarded: boolean;
    earnedUsdCents?: string | null;
    ambassadorUserId?: string | null;
    reason?: string | null;
    error?: string | null;
  };
  daverizuzEntry: {
    verified: boolean;
    campaignId?: string | null;
    awardedEntries: number;
    totalEntries: number;
    reason?: string | null;
    error?: string | null;
  };
  /** Only a first-spend result has it. */
  spendAmountCents?: number | string;
}

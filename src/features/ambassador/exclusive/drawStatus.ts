import type {
  ExclusiveCampaign,
  ExclusiveCampaignStatus,
  ExclusiveClaimStatus,
  MyExclusiveDraw,
} from "./model";

export type ExclusiveDrawStatus =
  "archived" | "expired" | "ready" | "claimed" | "awaitingResult" | "active";

const STALE_AFTER_MS = 72 * 3_600_000;

const isFinal = (status: ExclusiveCampaignStatus | undefined) =>
  status === "DRAWN" || status === "ARCHIVED" || status === "TERMINATED";

export const hasResults = (status: ExclusiveCampaignStatus | undefined) =>
  status === "DRAWN" || status === "ARCHIVED";

/** Whether the user has swiped the card, as a winner or not. */
export const isRevealed = (claimStatus: ExclusiveClaimStatus | undefined) =>
  claimStatus === "ALREADY_CLAIMED" || claimStatus === "NOT_WINNER_DRAWN";

export const isPastStaleTime = (claimDeadlineAt: string | null | undefined, now = Date.now()) =>
  !!claimDeadlineAt && now > Date.parse(claimDeadlineAt) + STALE_AFTER_MS;

/** Polls from a campaign's end until it has been drawn or closed. */
export function endPollInterval(
  campaign: Pick<ExclusiveCampaign, "status" | "endAt"> | null | undefined,
  now = Date.now(),
) {
  return !!campaign && Date.parse(campaign.endAt) <= now && !isFinal(campaign.status) && 3000;
}

/** A user without a state may earn one at any time, by activating a card. */
export const statePollInterval = (reply: MyExclusiveDraw | undefined, now = Date.now()) =>
  reply?.state ? endPollInterval(reply.state.campaign, now) : 30_000;

export interface DrawFacts {
  status: ExclusiveCampaignStatus | undefined;
  claimStatus?: ExclusiveClaimStatus | undefined;
  claimedAt?: string | null | undefined;
  isEndReached?: boolean;
}

export function deriveDrawState({ status, claimStatus, claimedAt, isEndReached }: DrawFacts) {
  const isEnded = status === "DRAWN";
  const isExpired = status === "ARCHIVED";
  const isAwaitingDrawResult =
    (!!isEndReached || status === "LOCKED" || status === "DRAWING") && !isFinal(status);
  const canDraw = isEnded && (claimStatus === "CAN_CLAIM" || claimStatus === "NOT_WINNER");
  const isClaimed = hasResults(status) && (isRevealed(claimStatus) || !!claimedAt);

  function drawStatus(): ExclusiveDrawStatus {
    if (isExpired) return "archived";
    if (claimStatus === "CAMPAIGN_CLAIM_EXPIRED") return "expired";
    if (canDraw) return "ready";
    if (isClaimed) return "claimed";
    return isAwaitingDrawResult ? "awaitingResult" : "active";
  }

  return {
    drawStatus: drawStatus(),
    isAwaitingDrawResult,
    canDraw,
    isClaimed,
    isEnded,
    isExpired,
    isTerminated: status === "TERMINATED",
  };
}

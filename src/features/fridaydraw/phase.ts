import { canJoinCampaign, isCampaignDrawing, isCampaignEnded } from "./campaign";
import type { FridayDrawCampaign, FridayDrawClaimStatus } from "./model";

/** "ready": the user can reveal the result. "claimed": the user has revealed it, with or without a prize. */
export type FridayDrawDrawStatus = "ready" | "claimed" | "expired" | "drawing" | "hidden";

type ClaimStatus = FridayDrawClaimStatus["claimStatus"] | undefined;

interface PhaseFacts {
  campaign: Pick<FridayDrawCampaign, "status"> | null | undefined;
  hasJoined: boolean;
  hasEndPassed: boolean;
  claimStatus: ClaimStatus;
}

/** Whether the user has yet to reveal the result, be it a prize or none. */
export const isUnrevealed = (claimStatus: ClaimStatus) =>
  claimStatus === "CAN_CLAIM" || claimStatus === "NOT_WINNER";

/** Where a campaign stands for one user. */
export function phaseOf({ campaign, hasJoined, hasEndPassed, claimStatus }: PhaseFacts) {
  const isEnded = !!campaign && isCampaignEnded(campaign);
  const isDrawing = !!campaign && isCampaignDrawing(campaign);
  const isExpired = campaign?.status === "ARCHIVED";
  const outcome = isEnded || isExpired ? claimStatus : undefined;
  const flags = {
    isEnded,
    isDrawing,
    isExpired,
    canJoin: !!campaign && canJoinCampaign(campaign) && !hasJoined && !hasEndPassed,
    isAwaitingDrawResult: (hasEndPassed || isDrawing) && !isEnded,
    canDraw: isEnded && isUnrevealed(outcome),
    isClaimed: outcome === "ALREADY_CLAIMED",
    isNotWinnerDrawn: outcome === "NOT_WINNER_DRAWN",
    isClaimExpired: outcome === "CAMPAIGN_CLAIM_EXPIRED",
  };

  function drawStatus(): FridayDrawDrawStatus {
    if (flags.canDraw) return "ready";
    if (flags.isClaimed || flags.isNotWinnerDrawn) return "claimed";
    if (flags.isClaimExpired) return "expired";
    return flags.isAwaitingDrawResult ? "drawing" : "hidden";
  }
  return { ...flags, drawStatus: drawStatus() };
}

import { useMyResult } from "../queries";
import type { FridayDraw } from "../useFridayDraw";

export type OwnOutcome = "loading" | "unreadable" | "ready" | "won" | "noPrize";

/** The user's result in a finished campaign. Only successful reads decide it. */
export function useOwnOutcome(campaignId: string, draw: FridayDraw): OwnOutcome {
  const { participation, hasJoined, claimStatus, canDraw, isClaimed, isClaimExpired } = draw;
  const isRevealed = hasJoined && claimStatus !== undefined && !canDraw;
  const result = useMyResult(isRevealed ? campaignId : undefined);
  const pending = (error: Error | null) => (error ? "unreadable" : "loading");

  if (participation === undefined) return pending(draw.error);
  if (!hasJoined) return "noPrize";
  if (claimStatus === undefined) return pending(draw.claimError);
  if (canDraw) return "ready";
  if (isClaimed) return "won";
  if (!result.data) return pending(result.error);
  return result.data.isWinner && !isClaimExpired ? "won" : "noPrize";
}

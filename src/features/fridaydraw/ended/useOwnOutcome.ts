import type { Read } from "@/core/reads";
import { useMyResult } from "../queries";
import type { FridayDraw } from "../useFridayDraw";

/** Won entries wait to be claimed in another draw. */
export type OwnOutcome = "ready" | "won" | "wonEntries" | "noPrize";

/** The user's result in a finished campaign. */
export function useOwnOutcome(campaignId: string, draw: FridayDraw): Read<OwnOutcome> {
  const { hasJoined, claim, canDraw, isClaimed, isClaimExpired } = draw;
  const isRevealed = hasJoined && claim.data !== undefined && !canDraw;
  const result = useMyResult(isRevealed ? campaignId : undefined);

  function outcome(): OwnOutcome | undefined {
    if (!hasJoined) return "noPrize";
    if (canDraw) return "ready";
    const reward = result.data?.result?.rewardJson;
    if (isClaimed) return reward?.rewardAssetType === "ENTRIES_AWARD" ? "wonEntries" : "won";
    return result.data && (result.data.isWinner && !isClaimExpired ? "won" : "noPrize");
  }
  const { isError, refetch } = isRevealed ? result : claim;
  return { data: outcome(), isError, refetch };
}

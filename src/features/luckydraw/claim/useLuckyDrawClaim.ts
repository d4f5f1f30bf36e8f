import { logger } from "@/core/logger";
import { getChainDisplayName, getChainIdFromBackendName } from "@/wallet/chains";
import { hasStarted, instantOf } from "../drawStatus";
import { useClaimLuckyDraw } from "../mutations";
import { useGetLuckyDrawInfo, useGetUserClaimStatus } from "../queries";
import { useDrawWallet } from "../useDrawWallet";

const log = logger.child({ hook: "useLuckyDrawClaim" });

export type LuckyDrawClaimState = ReturnType<typeof useLuckyDrawClaim>;

/** A shared draw, the viewer's standing in it, and the claim. */
export function useLuckyDrawClaim(shareCode: string) {
  const group = useGetLuckyDrawInfo(shareCode);
  const standing = useGetUserClaimStatus(shareCode);
  const claim = useClaimLuckyDraw();
  const groupInfo = group.data;
  const chainType = groupInfo?.chainType;
  const startTime = groupInfo?.startTime;
  // The user may have joined on another phone since, and have won.
  const isFromBeforeStart = hasStarted(startTime) && standing.dataUpdatedAt < instantOf(startTime);
  const { networkType, address, refreshAfterPayout } = useDrawWallet(chainType);

  async function claimLuckyDraw(captchaToken?: string) {
    if (!shareCode) throw new Error("No share code provided");
    if (!address || !groupInfo?.tokenAddress) {
      throw new Error("Address or token address not initialized");
    }
    const result = await claim.mutateAsync({ shareCode, captchaToken });
    log.debug("claimLuckyDraw result", { result });
    log.info("Claim successful with operation hash", {
      operationHash: result.operationHash,
      networkType,
      chainId: getChainIdFromBackendName(chainType),
    });
    refreshAfterPayout();
    return result;
  }

  return {
    group,
    standing,
    groupInfo,
    claimStatus: standing.data?.claimStatus ?? null,
    userLuckyDraw: standing.data?.userLuckyDraw ?? undefined,
    isDrawn: standing.data?.isDrawn ?? false,
    networkType,
    chainName: chainType ? getChainDisplayName(chainType) : "",
    /** The draw or the viewer's standing in it isn't known yet. */
    isLoading: groupInfo === undefined || standing.data === undefined,
    /**
     * The backend answered the last question about the viewer's standing, and once the draw has started,
     * did so after the start. "No record" is an answer.
     */
    isStatusAnswered: standing.isSuccess && !isFromBeforeStart,
    claimLuckyDraw,
    refetchClaimStatus: standing.refetch,
  };
}

import { router } from "expo-router";
import { useMemo } from "react";
import { useHasPassed } from "@/features/fridaydraw/time/useHasPassed";
import { deriveDrawState, hasResults, isPastStaleTime } from "./drawStatus";
import {
  useClaimExclusiveDaverizuzReward,
  useMyExclusiveDaverizuzClaimStatus,
  useMyExclusiveDaverizuzState,
} from "./queries";

/** The user's exclusive draw, with its display status. `campaign` is null when there is none. */
export function useExclusiveDaverizuz() {
  const { data, isLoading, isError, refetch } = useMyExclusiveDaverizuzState();
  const { state, previewCampaign } = data ?? {};
  const campaign = data && (data.state?.campaign ?? data.previewCampaign);
  const status = campaign?.status;

  // The redraw at the end time also makes React Query decide the poll interval again.
  const isEndReached = useHasPassed(campaign?.endAt);
  const claim = useMyExclusiveDaverizuzClaimStatus(
    hasResults(status) ? state?.campaignId : undefined,
  );
  const claimStatus = claim.data?.claimStatus;
  const claimDeadlineAt = state?.claimDeadlineAt;
  const isStale = useMemo(() => isPastStaleTime(claimDeadlineAt), [claimDeadlineAt]);
  const claimMutation = useClaimExclusiveDaverizuzReward();

  function handleDraw() {
    if (!state) return;
    router.push({
      pathname: "/ambassador/exclusive-draw-reveal",
      params: { campaignId: state.campaignId },
    });
  }

  return {
    state,
    previewCampaign,
    campaign,
    hasPreviewOnly: !state && !!previewCampaign,
    ...deriveDrawState({ status, claimStatus, claimedAt: state?.claimedAt, isEndReached }),
    isStale,
    isLoading,
    isError,
    claimStatus,
    /** Tells whether the user's result is known, once the draw has been held. */
    claim,
    handleDraw,
    refresh: () => refetch(),
    claimMutation,
  };
}

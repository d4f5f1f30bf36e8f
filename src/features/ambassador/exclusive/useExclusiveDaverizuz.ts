import { router } from "expo-router";
import { useMemo } from "react";
import { useHasPassed } from "@/features/fridaydraw/useHasPassed";
import { deriveDrawState, hasResults, isPastStaleTime } from "./drawStatus";
import {
  useClaimExclusiveDaverizuzReward,
  useMyExclusiveDaverizuzClaimStatus,
  useMyExclusiveDaverizuzState,
} from "./queries";

/** The user's exclusive draw, with its display status. */
export function useExclusiveDaverizuz() {
  const { data, isLoading, refetch } = useMyExclusiveDaverizuzState();
  const state = data?.state ?? null;
  const previewCampaign = data?.previewCampaign ?? null;
  const campaign = state?.campaign ?? previewCampaign;
  const status = campaign?.status;

  // The redraw at the end time also makes React Query decide the poll interval again.
  const isEndReached = useHasPassed(campaign?.endAt);
  const claimStatus = useMyExclusiveDaverizuzClaimStatus(
    hasResults(status) ? state?.campaignId : undefined,
  ).data?.claimStatus;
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
    claimStatus,
    handleDraw,
    refresh: () => refetch(),
    claimMutation,
  };
}

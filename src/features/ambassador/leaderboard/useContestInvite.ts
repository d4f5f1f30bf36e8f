import { useQuery } from "@tanstack/react-query";
import { hasJoinedCampaign } from "@/features/fridaydraw/campaign";
import { inviteLinkOf } from "@/features/fridaydraw/invite/inviteLinks";
import { fridayDrawKeys, useDisplaySeries, useParticipation } from "@/features/fridaydraw/queries";
import { fridayDrawService } from "@/features/fridaydraw/service";
import { selectMostRecentActiveFridayDrawCampaign } from "./rules";

/** Users compete with their invite link for the newest active Friday draw, which they must join first. */
export function useContestInvite() {
  const series = useDisplaySeries();
  const orgType = series.data?.orgType;
  const campaigns = useQuery({
    // Under this prefix, every change to the Friday draw's campaigns refreshes this list too.
    queryKey: [...fridayDrawKeys.campaigns(), "activeForLeaderboard", orgType],
    queryFn: () => fridayDrawService.getCampaigns({ status: "ACTIVE", orgType: orgType ?? "" }),
    enabled: !!orgType,
    staleTime: 60_000,
  });
  const campaignId = selectMostRecentActiveFridayDrawCampaign(campaigns.data ?? [])?.id;
  const participation = useParticipation(campaignId);
  const inviteCode = hasJoinedCampaign(participation.data) && participation.data?.inviteCode;

  return {
    campaignId,
    /** False until it is known whether the user has joined already. */
    canJoin: participation.data !== undefined,
    inviteLink: inviteCode ? inviteLinkOf(inviteCode) : null,
    refetch: () =>
      Promise.all([
        series.refetch(),
        orgType && campaigns.refetch(),
        campaignId && participation.refetch(),
      ]),
  };
}

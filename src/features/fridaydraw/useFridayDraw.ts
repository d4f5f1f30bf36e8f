import { useMemo } from "react";
import { joinReads, type Read } from "@/core/reads";
import { useTranslation } from "@/i18n/i18n";
import { useCampaignActions } from "./actions/useCampaignActions";
import {
  generateCheckinDaysDisplay,
  getEntrySourceDefinition,
  getTodayCheckinReward,
  hasJoinedCampaign,
} from "./campaign";
import { inviteLinkOf } from "./invite/inviteLinks";
import type { FridayDrawCampaign, FridayDrawParticipation } from "./model";
import { phaseOf } from "./phase";
import { combineOdds } from "./prizes/winningRate";
import {
  fridayDrawKeys,
  useCampaign,
  useCanCheckinToday,
  useInviteStats,
  useMyClaimStatus,
  useOdds,
  useParticipation,
} from "./queries";
import { buildTasks } from "./tasks/taskList";
import { useHasPassed } from "./time/useHasPassed";

export interface FridayDrawCheckinStatus {
  campaignId: string;
  checkinCount: number;
  lastCheckinAt: string | null;
  canCheckinToday: boolean;
  todayReward: number;
  rewardsByDay: number[];
}

function checkinStatusOf(
  campaign: FridayDrawCampaign,
  { checkinCount, lastCheckinAt }: FridayDrawParticipation,
  canCheckinToday: boolean,
): FridayDrawCheckinStatus | null {
  const source = getEntrySourceDefinition(campaign, "DAILY_CHECKIN");
  if (!source) return null;
  return {
    campaignId: campaign.id,
    checkinCount,
    lastCheckinAt,
    canCheckinToday,
    todayReward: getTodayCheckinReward(campaign, checkinCount),
    rewardsByDay: source.rewardEntriesByDay ?? [],
  };
}

interface FridayDrawOptions {
  campaignId?: string | undefined;
  enabled?: boolean | undefined;
  /** Leaves out the check-in state and the invite statistics, which cost four requests. */
  summaryOnly?: boolean | undefined;
}

/** Everything about one campaign and the user's part in it. Callers share its queries. */
export function useFridayDraw({
  campaignId,
  enabled = true,
  summaryOnly = false,
}: FridayDrawOptions = {}) {
  const { t } = useTranslation();
  const id = enabled ? campaignId : undefined;
  const campaignQuery = useCampaign(id);
  const participationQuery = useParticipation(id);
  const { data: campaign } = campaignQuery;
  const { data: participation } = participationQuery;
  const hasJoined = hasJoinedCampaign(participation);

  const joinedId = hasJoined ? id : undefined;
  const oddsByTier = useOdds(joinedId).data ?? participation?.oddsByTier;
  const detailsId = summaryOnly ? undefined : joinedId;
  const canCheckinToday = useCanCheckinToday(detailsId, campaign?.timezone).data ?? false;
  const inviteStats = useInviteStats(detailsId).data;

  const hasOutcome = campaign?.status === "ARCHIVED" || (campaign?.status === "DRAWN" && hasJoined);
  const claim = useMyClaimStatus(hasOutcome ? id : undefined);
  const claimStatus = claim.data?.claimStatus;
  const hasEndPassed = useHasPassed(campaign?.endAt);

  const entries = useMemo(
    () => ({
      checkinStatus:
        campaign && participation
          ? checkinStatusOf(campaign, participation, canCheckinToday)
          : null,
      checkinDays: campaign
        ? generateCheckinDaysDisplay(campaign, participation, canCheckinToday)
        : [],
      tasks: campaign ? buildTasks(campaign, participation, canCheckinToday, t) : [],
    }),
    [campaign, participation, canCheckinToday, t],
  );
  const queryKeys = useMemo(
    () => ({
      campaign: fridayDrawKeys.campaign(campaignId ?? ""),
      participation: fridayDrawKeys.participation(campaignId ?? ""),
      odds: fridayDrawKeys.odds(campaignId ?? ""),
    }),
    [campaignId],
  );

  const inviteCode = participation?.inviteCode || null;
  const retweet = campaign && getEntrySourceDefinition(campaign, "RETWEET");
  const read: Read<FridayDrawCampaign | null> = {
    ...joinReads({ campaignQuery, participationQuery }),
    data: participation === undefined ? undefined : campaign,
  };
  return {
    ...phaseOf({ campaign, hasJoined, hasEndPassed, claimStatus }),
    ...entries,
    ...useCampaignActions(campaignId),
    /** The campaign, known only once the user's part in it is known too. */
    read,
    campaign,
    participation,
    hasJoined,
    inviteStats,
    claim,
    claimStatus,
    claimRewardAmount: claim.data?.rewardAmount,
    totalEntries: participation === null ? 0 : participation?.totalEntries,
    oddsByTier,
    totalWinningOdds: oddsByTier && combineOdds(oddsByTier),
    canCheckinToday,
    inviteCode,
    inviteLink: inviteCode && inviteLinkOf(inviteCode),
    retweetTweetUrl: retweet?.metadata?.tweetUrl || null,
    queryKeys,
  };
}

export type FridayDraw = ReturnType<typeof useFridayDraw>;

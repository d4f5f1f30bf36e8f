import { useMemo } from "react";
import { useTranslation } from "@/i18n/i18n";
import {
  generateCheckinDaysDisplay,
  getEntrySourceDefinition,
  getTodayCheckinReward,
  hasJoinedCampaign,
} from "./campaign";
import { inviteLinkOf } from "./invite/inviteLinks";
import type { FridayDrawCampaign, FridayDrawParticipation, OddsByTier } from "./model";
import { phaseOf } from "./phase";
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
import { useCampaignActions } from "./useCampaignActions";
import { useHasPassed } from "./useHasPassed";
import { combineOdds } from "./winningRate";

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

const noOdds: OddsByTier = {};

/**
 * A failed query counts as loading again whenever another component mounts it. A page that showed
 * its spinner then would unmount that component, and so on for ever.
 */
const isFirstLoad = (query: { isLoading: boolean; isFetched: boolean }) =>
  query.isLoading && !query.isFetched;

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
  const campaign = campaignQuery.data ?? null;
  const participation = participationQuery.data;
  const hasJoined = hasJoinedCampaign(participation);

  const joinedId = hasJoined ? id : undefined;
  const oddsByTier = useOdds(joinedId).data ?? participation?.oddsByTier ?? noOdds;
  const detailsId = summaryOnly ? undefined : joinedId;
  const canCheckinToday = useCanCheckinToday(detailsId, campaign?.timezone).data ?? false;
  const inviteStats = useInviteStats(detailsId).data;

  const hasOutcome = campaign?.status === "ARCHIVED" || (campaign?.status === "DRAWN" && hasJoined);
  const claimQuery = useMyClaimStatus(hasOutcome ? id : undefined);
  const claimStatus = claimQuery.data?.claimStatus;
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
  return {
    ...phaseOf({ campaign, hasJoined, hasEndPassed, claimStatus }),
    ...entries,
    ...useCampaignActions(campaignId),
    campaign,
    participation,
    hasJoined,
    inviteStats,
    claimStatus,
    claimRewardAmount: claimQuery.data?.rewardAmount,
    totalEntries: participation?.totalEntries ?? 0,
    oddsByTier,
    totalWinningOdds: combineOdds(oddsByTier),
    canCheckinToday,
    inviteCode,
    inviteLink: inviteCode && inviteLinkOf(inviteCode),
    retweetTweetUrl: retweet?.metadata?.tweetUrl || null,
    isLoading: isFirstLoad(campaignQuery) || isFirstLoad(participationQuery),
    error: participationQuery.error,
    claimError: claimQuery.error,
    queryKeys,
  };
}

export type FridayDraw = ReturnType<typeof useFridayDraw>;

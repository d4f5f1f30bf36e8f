import { useQueryClient, type QueryKey } from "@tanstack/react-query";
import { keepChange } from "@/core/readAfterChanges";
import { useMutation } from "@/core/useMutation";
import { getTodayCheckinReward, hasJoinedCampaign } from "../campaign";
import type {
  FridayDrawCampaign,
  FridayDrawClaimStatus,
  FridayDrawEntrySourceType,
  FridayDrawParticipation,
  FridayDrawParticipationTask,
} from "../model";
import { fridayDrawKeys as keys } from "../queries";
import type { FridayDrawVerifyResult } from "../replies";
import { fridayDrawService as service } from "../service";
import {
  checkin,
  claim,
  help,
  join,
  redeem,
  type CaptchaRequest,
  type RedeemedSourceType,
  type Request,
} from "./checkedRequests";

type KeyOf = (campaignId: string) => QueryKey;
type Participation = FridayDrawParticipation | null;

const entries: KeyOf[] = [keys.participation, keys.odds];

/** Invalidates after a failure too, because the backend may have acted although its reply was lost. */
function useCampaignMutation<Variables extends Request, Result>(
  mutationFn: (variables: Variables) => Promise<Result>,
  changes: KeyOf[],
  onSuccess?: (result: Result, variables: Variables) => void,
) {
  const client = useQueryClient();
  return useMutation({
    mutationFn,
    retry: false,
    onSuccess: (result, variables) => onSuccess?.(result, variables),
    onSettled(_result, _error, { campaignId }) {
      for (const key of changes) void client.invalidateQueries({ queryKey: key(campaignId) });
    },
  });
}

/** The user counts as joined at once, before the participation has been fetched again. */
export function useJoinCampaign() {
  const client = useQueryClient();
  const changes = [...entries, keys.canCheckin, keys.inviteCode];
  return useCampaignMutation(join, changes, ({ userId, totalEntries }, { campaignId }) => {
    const joinedAt = new Date().toISOString();
    keepChange<Participation>(client, keys.participation(campaignId), (read) =>
      hasJoinedCampaign(read)
        ? read
        : {
            checkinCount: 0,
            lastCheckinAt: null,
            inviteCode: null,
            tasks: [],
            ...read,
            campaignId,
            totalEntries,
            userId,
            joinedAt,
          },
    );
    // The first read of it follows the join, and a reply that doesn't know the join would close the day.
    keepChange(client, keys.canCheckin(campaignId), () => true);
  });
}

/** Closes today's check-in at once. Otherwise the next day's tile is open until that read returns. */
export function useCheckin() {
  const client = useQueryClient();
  return useCampaignMutation(
    async ({ campaignId }: Request) => {
      const before = client.getQueryData<Participation>(keys.participation(campaignId));
      const campaign = client.getQueryData<FridayDrawCampaign | null>(keys.campaign(campaignId));
      const count = before?.checkinCount ?? 0;
      const reward = campaign ? getTodayCheckinReward(campaign, count) : 0;
      const { awardedEntries } = await checkin(campaignId, before, reward);
      return { awardedEntries, checkinCount: count + 1 };
    },
    [...entries, keys.canCheckin],
    ({ checkinCount }, { campaignId }) => {
      keepChange(client, keys.canCheckin(campaignId), () => false);
      keepChange<Participation>(
        client,
        keys.participation(campaignId),
        (read) => read && { ...read, checkinCount: Math.max(read.checkinCount, checkinCount) },
      );
    },
  );
}

export const useHelpFriend = () => useCampaignMutation(help, [() => keys.all]);

/** A finished task counts as done at once. */
function useTaskMutation<
  Variables extends Request,
  Reply extends { verified?: boolean; status?: string },
>(
  mutationFn: (variables: Variables) => Promise<Reply>,
  typeOf: (variables: Variables) => FridayDrawEntrySourceType,
) {
  const client = useQueryClient();
  return useCampaignMutation(mutationFn, entries, ({ verified, status = "" }, variables) => {
    if (!verified && !["AWARDED", "ALREADY_CLAIMED"].includes(status)) return;
    const type = typeOf(variables);
    const finish = (task: FridayDrawParticipationTask) =>
      task.sourceType === type ? { ...task, completed: true } : task;
    keepChange<Participation>(
      client,
      keys.participation(variables.campaignId),
      (read) => read && { ...read, tasks: read.tasks.map(finish) },
    );
  });
}

export const useVerifyRetweet = () =>
  useTaskMutation(
    ({ campaignId, captchaToken }: CaptchaRequest) =>
      service.verifyRetweet(campaignId, captchaToken),
    () => "RETWEET",
  );

export const useVerifyRetweetByTweet = () =>
  useTaskMutation(
    ({ campaignId, tweetUrl, captchaToken }: CaptchaRequest & { tweetUrl: string }) =>
      service.verifyRetweetByTweet(campaignId, tweetUrl, captchaToken),
    () => "RETWEET",
  );

const verifiers: {
  [Type in FridayDrawEntrySourceType]?: (campaignId: string) => Promise<FridayDrawVerifyResult>;
} = {
  VEVOZAVO_CARD_ACTIVATE: service.verifyVevozavoCardActivate,
  VEVOZAVO_SPEND: service.verifyVevozavoSpend,
  SWAP: service.verifySwap,
  ONRAMPER: service.verifyOnramper,
  GROWTH: service.verifyGrowth,
};

export const useVerifyEntrySource = () =>
  useTaskMutation(
    async ({ campaignId, sourceType }: Request & { sourceType: FridayDrawEntrySourceType }) => {
      const verify = verifiers[sourceType];
      if (!verify) throw new Error(`No verify function for source type: ${sourceType}`);
      return verify(campaignId);
    },
    ({ sourceType }) => sourceType,
  );

const useRedeem = (sourceType: RedeemedSourceType) =>
  useTaskMutation(
    ({ campaignId }: Request) => redeem(campaignId, sourceType),
    () => sourceType,
  );

export const useRedeemPrizeEntries = () => useRedeem("PRIZE");
export const useRedeemGrandSeriesEntries = () => useRedeem("GRAND_SERIES");
export const useRedeemAmbassadorDaverizuzEntries = () => useRedeem("AMBASSADOR_DAVERIZUZ");

/** The prize counts as claimed at once. */
export function useClaimReward() {
  const client = useQueryClient();
  const changes = [keys.claimStatus, keys.myResult, keys.groupedResults];
  return useCampaignMutation(claim, changes, (claimed, { campaignId }) =>
    keepChange<FridayDrawClaimStatus>(client, keys.claimStatus(campaignId), (read) =>
      read?.claimStatus === "ALREADY_CLAIMED"
        ? read
        : { ...claimed, claimStatus: "ALREADY_CLAIMED" },
    ),
  );
}

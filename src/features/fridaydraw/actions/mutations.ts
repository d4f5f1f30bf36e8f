import { useMutation, useQueryClient, type QueryKey } from "@tanstack/react-query";
import type { FridayDrawEntrySourceType, FridayDrawParticipation } from "../model";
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
    client.setQueryData<FridayDrawParticipation | null>(keys.participation(campaignId), (old) => ({
      checkinCount: 0,
      lastCheckinAt: null,
      inviteCode: null,
      tasks: [],
      ...old,
      campaignId,
      totalEntries,
      userId: old?.userId ?? userId,
      joinedAt: old?.joinedAt ?? new Date().toISOString(),
    }));
  });
}

/** Closes today's check-in at once. Otherwise the next day's tile is open until that read returns. */
export function useCheckin() {
  const client = useQueryClient();
  return useCampaignMutation(
    ({ campaignId }: Request) =>
      checkin(campaignId, client.getQueryData(keys.participation(campaignId))),
    [...entries, keys.canCheckin],
    (_result, { campaignId }) => client.setQueryData(keys.canCheckin(campaignId), false),
  );
}

export const useHelpFriend = () => useCampaignMutation(help, [() => keys.all]);

export const useVerifyRetweet = () =>
  useCampaignMutation(
    ({ campaignId, captchaToken }: CaptchaRequest) =>
      service.verifyRetweet(campaignId, captchaToken),
    entries,
  );

export const useVerifyRetweetByTweet = () =>
  useCampaignMutation(
    ({ campaignId, tweetUrl, captchaToken }: CaptchaRequest & { tweetUrl: string }) =>
      service.verifyRetweetByTweet(campaignId, tweetUrl, captchaToken),
    entries,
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
  useCampaignMutation(
    async ({ campaignId, sourceType }: Request & { sourceType: FridayDrawEntrySourceType }) => {
      const verify = verifiers[sourceType];
      if (!verify) throw new Error(`No verify function for source type: ${sourceType}`);
      return verify(campaignId);
    },
    entries,
  );

const useRedeem = (sourceType: RedeemedSourceType) =>
  useCampaignMutation(({ campaignId }: Request) => redeem(campaignId, sourceType), entries);

export const useRedeemPrizeEntries = () => useRedeem("PRIZE");
export const useRedeemGrandSeriesEntries = () => useRedeem("GRAND_SERIES");
export const useRedeemAmbassadorDaverizuzEntries = () => useRedeem("AMBASSADOR_DAVERIZUZ");

export const useClaimReward = () =>
  useCampaignMutation(claim, [keys.claimStatus, keys.myResult, keys.groupedResults]);

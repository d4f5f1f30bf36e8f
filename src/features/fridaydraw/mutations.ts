import { useMutation, useQueryClient, type QueryKey } from "@tanstack/react-query";
import { sendOnce } from "@/core/api/sendOnce";
import type { FridayDrawEntrySourceType, FridayDrawParticipation } from "./model";
import { fridayDrawKeys as keys } from "./queries";
import type { FridayDrawVerifyResult } from "./replies";
import { fridayDrawService as service } from "./service";

interface Request {
  campaignId: string;
}

interface CaptchaRequest extends Request {
  captchaToken: string;
}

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

/*
 * The join and the claim are checked after a refusal too: the platform may resend a request whose
 * connection broke, and the backend then refuses the second copy.
 */

const join = ({ campaignId, captchaToken }: CaptchaRequest) =>
  sendOnce<Pick<FridayDrawParticipation, "campaignId" | "userId" | "totalEntries">>({
    send: () => service.join(campaignId, captchaToken),
    async check() {
      const participation = await service.getParticipation(campaignId);
      return participation?.joinedAt ? participation : null;
    },
    checkAfterRefusal: true,
  });

async function claim({ campaignId, captchaToken }: CaptchaRequest) {
  const reply = await sendOnce({
    send: () => service.claimReward(campaignId, captchaToken),
    async check() {
      const status = await service.getMyClaimStatus(campaignId);
      return status.claimStatus === "ALREADY_CLAIMED" ? status : null;
    },
    checkAfterRefusal: true,
  });
  if (["NOT_WINNER", "NOT_WINNER_DRAWN", "CAMPAIGN_CLAIM_EXPIRED"].includes(reply.claimStatus)) {
    throw new Error(`The prize was not paid: ${reply.claimStatus}`);
  }
  return reply;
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

export const useCheckin = () =>
  useCampaignMutation(
    ({ campaignId }: Request) => service.checkin(campaignId),
    [...entries, keys.canCheckin],
  );

export const useHelpFriend = () =>
  useCampaignMutation(
    ({ campaignId, inviteCode, captchaToken }: CaptchaRequest & { inviteCode: string }) =>
      service.helpFriend(campaignId, inviteCode, captchaToken),
    [() => keys.all],
  );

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

const useRedeem = (redeem: typeof service.redeemPrizeEntries) =>
  useCampaignMutation(({ campaignId }: Request) => redeem(campaignId), entries);

export const useRedeemPrizeEntries = () => useRedeem(service.redeemPrizeEntries);
export const useRedeemGrandSeriesEntries = () => useRedeem(service.redeemGrandSeriesEntries);
export const useRedeemAmbassadorDaverizuzEntries = () =>
  useRedeem(service.redeemAmbassadorDaverizuzEntries);

export const useClaimReward = () =>
  useCampaignMutation(claim, [keys.claimStatus, keys.myResult, keys.groupedResults]);

import type { FridayDrawEntrySourceType } from "../model";
import { useInvalidateFridayDraw } from "../queries";
import {
  useCheckin,
  useJoinCampaign,
  useRedeemAmbassadorDaverizuzEntries,
  useRedeemGrandSeriesEntries,
  useRedeemPrizeEntries,
  useVerifyEntrySource,
  useVerifyRetweet,
  useVerifyRetweetByTweet,
} from "./mutations";

/** What a user can do in one campaign. The pending flags belong to the component that calls this. */
export function useCampaignActions(campaignId: string | undefined) {
  const join = useJoinCampaign();
  const checkin = useCheckin();
  const retweet = useVerifyRetweet();
  const tweet = useVerifyRetweetByTweet();
  const entrySource = useVerifyEntrySource();
  const grandSeries = useRedeemGrandSeriesEntries();
  const prize = useRedeemPrizeEntries();
  const ambassador = useRedeemAmbassadorDaverizuzEntries();
  const { refreshCampaign } = useInvalidateFridayDraw();

  function campaign() {
    if (!campaignId) throw new Error("No campaign available");
    return { campaignId };
  }

  return {
    isJoining: join.isPending,
    isCheckingIn: checkin.isPending,
    isVerifyingRetweet: retweet.isPending,
    isVerifyingRetweetByTweet: tweet.isPending,
    isVerifyingEntrySource: entrySource.isPending,
    isRedeemingGrandSeriesEntries: grandSeries.isPending,
    isRedeemingPrizeEntries: prize.isPending,
    isRedeemingAmbassadorDaverizuzEntries: ambassador.isPending,

    join: async (captchaToken: string) => {
      await join.mutateAsync({ ...campaign(), captchaToken });
    },
    checkin: async () => {
      const { awardedEntries } = await checkin.mutateAsync(campaign());
      return { awardedEntries };
    },
    verifyRetweet: async (captchaToken: string) =>
      retweet.mutateAsync({ ...campaign(), captchaToken }),
    verifyRetweetByTweet: async (tweetUrl: string, captchaToken: string) =>
      tweet.mutateAsync({ ...campaign(), tweetUrl, captchaToken }),
    verifyEntrySource: async (sourceType: FridayDrawEntrySourceType) =>
      entrySource.mutateAsync({ ...campaign(), sourceType }),
    redeemGrandSeriesEntries: async () => grandSeries.mutateAsync(campaign()),
    redeemPrizeEntries: async () => prize.mutateAsync(campaign()),
    redeemAmbassadorDaverizuzEntries: async () => ambassador.mutateAsync(campaign()),
    refresh: () => {
      if (campaignId) refreshCampaign(campaignId);
    },
  };
}

import type { ZodType } from "zod";
import { fetchClient } from "@/core/api/client";
import { unwrapData, unwrapOptional, unwrapOrNull } from "@/core/api/unwrap";
import {
  CAMPAIGN,
  CAMPAIGNS,
  schemas,
  type CampaignFilter,
  type RedeemedEntries,
  type ResultsQuery,
  type VerifiedActivity,
} from "./endpoints";
import {
  mapAssistRecords,
  mapCampaignDetail,
  mapCampaignSummary,
  mapDisplaySeries,
  mapGroupedResults,
  mapOverviewStats,
  mapResult,
  mapResultsPage,
  mapUserParticipation,
} from "./mappers";
import type { FridayDrawMyResult } from "./model";
import type { FridayDrawAssistResult, FridayDrawInviteStats } from "./replies";
import { getDateKeyInTimezone } from "./time/timezones";

const to = (campaignId: string, captchaToken?: string) => ({
  params: { path: { campaignId } },
  headers: { "X-Hcaptcha-Token": captchaToken || undefined },
});

const texts = (action: string, reply: string) => ({
  failed: `Failed to ${action}`,
  missing: `Invalid ${reply} response`,
});

async function listCampaigns({ status, orgType }: CampaignFilter, failed: string) {
  const query = { status: status || undefined, orgType: orgType || undefined };
  const reply = unwrapOptional(await fetchClient.GET(CAMPAIGNS, { params: { query } }), failed);
  return (reply?.items ?? []).map(mapCampaignSummary);
}

async function getCampaign(campaignId: string) {
  const result = await fetchClient.GET(CAMPAIGN, to(campaignId));
  const campaign = unwrapOrNull(result, "Failed to get campaign", schemas.campaign);
  return campaign && mapCampaignDetail(campaign);
}

async function getParticipation(campaignId: string) {
  const result = await fetchClient.GET(`${CAMPAIGN}/me`, to(campaignId));
  const record = unwrapOrNull(result, "Failed to get participation");
  return record && mapUserParticipation(campaignId, record);
}

async function getInviteCode(campaignId: string) {
  const result = await fetchClient.GET(`${CAMPAIGN}/invite-code`, to(campaignId));
  return unwrapOrNull(result, "Failed to get invite code")?.code || null;
}

const verify = (activity: VerifiedActivity, name: string) => async (campaignId: string) =>
  unwrapData(
    await fetchClient.POST(`${CAMPAIGN}/${activity}/verify`, to(campaignId)),
    texts(`verify ${name}`, "verify"),
  );

const redeem = (kind: RedeemedEntries, schema?: ZodType) => async (campaignId: string) => {
  const action = `redeem ${kind.replace("-", " ")} entries`;
  const result = await fetchClient.POST(`${CAMPAIGN}/entries/${kind}/redeem`, to(campaignId));
  return unwrapData(result, texts(action, action), schema);
};

export const fridayDrawService = {
  getCampaign,
  getParticipation,
  getInviteCode,

  getCampaigns: (filter: CampaignFilter = {}) => listCampaigns(filter, "Failed to get campaigns"),

  getDisplaySeries: async () => {
    const result = await fetchClient.GET("/v1/friday-draw/display-series");
    return mapDisplaySeries(unwrapOptional(result, "Failed to get display series"));
  },

  getOverviewStats: async ({ orgType }: Pick<CampaignFilter, "orgType"> = {}) => {
    const params = { query: { orgType } };
    const result = await fetchClient.GET("/v1/friday-draw/stats/overview", { params });
    const stats = unwrapOptional(result, "Failed to get Friday Draw overview stats");
    return stats && mapOverviewStats(stats);
  },

  getCurrentCampaign: async () => {
    const [summary] = await listCampaigns({ status: "ACTIVE" }, "Failed to get current campaign");
    if (!summary) return null;
    return (await getCampaign(summary.id)) ?? summary;
  },

  getOdds: async (campaignId: string) => {
    const result = await fetchClient.GET(`${CAMPAIGN}/me/odds`, to(campaignId));
    return unwrapOptional(result, "Failed to get odds") ?? [];
  },

  /** Days are counted in the campaign's time zone, not in the device's. */
  canCheckinToday: async (campaignId: string) => {
    const [participation, campaign] = await Promise.all([
      getParticipation(campaignId),
      getCampaign(campaignId),
    ]);
    if (!participation?.joinedAt) return false;
    if (!participation.lastCheckinAt) return true;
    const dayOf = (instant: Date) => getDateKeyInTimezone(instant, campaign?.timezone || "UTC");
    return dayOf(new Date(participation.lastCheckinAt)) !== dayOf(new Date());
  },

  getInviteStats: async (campaignId: string): Promise<FridayDrawInviteStats | null> => {
    const result = await fetchClient.GET(`${CAMPAIGN}/invitations/stats`, to(campaignId));
    const stats = unwrapOrNull(result, "Failed to get invite stats");
    if (!stats) return null;
    const code = await getInviteCode(campaignId);
    return { ...stats, inviteCode: code ?? undefined };
  },

  lookupInviteCode: async (inviteCode: string) => {
    const params = { query: { inviteCode } };
    const result = await fetchClient.GET("/v1/friday-draw/invite/lookup", { params });
    return unwrapOrNull(result, "Invalid invite code");
  },

  getAssistRecords: async (campaignId: string) => {
    const result = await fetchClient.GET(`${CAMPAIGN}/invite/assist`, to(campaignId));
    return mapAssistRecords(unwrapOptional(result, "Failed to get assist records"));
  },

  getResults: async (campaignId: string, query: ResultsQuery = {}) => {
    const params = { path: { campaignId }, query };
    const result = await fetchClient.GET(`${CAMPAIGN}/results`, { params });
    return mapResultsPage(unwrapOptional(result, "Failed to get results", schemas.results));
  },

  getGroupedResults: async (campaignId: string) => {
    const result = await fetchClient.GET(`${CAMPAIGN}/results/grouped`, to(campaignId));
    const failed = "Failed to get grouped results";
    return mapGroupedResults(unwrapOptional(result, failed, schemas.groupedResults));
  },

  getMyResult: async (campaignId: string): Promise<FridayDrawMyResult> => {
    const reply = await fetchClient.GET(`${CAMPAIGN}/results/me`, to(campaignId));
    const result = unwrapOrNull(reply, "Failed to get my result", schemas.result);
    return { campaignId, isWinner: result !== null, result: result && mapResult(result) };
  },

  getMyClaimStatus: async (campaignId: string) => {
    const result = await fetchClient.GET(`${CAMPAIGN}/claims/me`, to(campaignId));
    return unwrapData(result, texts("get claim status", "claim status"), schemas.claim);
  },

  join: async (campaignId: string, captchaToken?: string) => {
    const result = await fetchClient.POST(`${CAMPAIGN}/join`, to(campaignId, captchaToken));
    return unwrapData(result, texts("join campaign", "join"));
  },

  checkin: async (campaignId: string) => {
    const result = await fetchClient.POST(`${CAMPAIGN}/checkin`, to(campaignId));
    return unwrapData(result, texts("checkin", "checkin"));
  },

  helpFriend: async (
    campaignId: string,
    inviteCode: string,
    captchaToken?: string,
  ): Promise<FridayDrawAssistResult> => {
    const options = { ...to(campaignId, captchaToken), body: { inviteCode } };
    const result = await fetchClient.POST(`${CAMPAIGN}/invite/assist`, options);
    return { ...unwrapData(result, texts("assist", "assist")), success: true };
  },

  verifyRetweet: async (campaignId: string, captchaToken?: string) => {
    const options = to(campaignId, captchaToken);
    const result = await fetchClient.POST(`${CAMPAIGN}/retweet/verify`, options);
    return unwrapData(result, texts("verify retweet", "verify retweet"));
  },

  verifyRetweetByTweet: async (campaignId: string, tweetUrl: string, captchaToken?: string) => {
    const options = { ...to(campaignId, captchaToken), body: { tweetUrl } };
    const result = await fetchClient.POST(`${CAMPAIGN}/retweet/verify-by-tweet`, options);
    return unwrapData(result, texts("verify retweet by tweet URL", "verify retweet"));
  },

  verifyVevozavoCardActivate: verify("vevozavo/card-activate", "card activation"),
  verifyVevozavoSpend: verify("vevozavo/spend", "card spend"),
  verifySwap: verify("swap", "swap"),
  verifyOnramper: verify("onramper", "onramper"),
  verifyGrowth: verify("growth", "growth"),

  redeemPrizeEntries: redeem("prize"),
  redeemAmbassadorDaverizuzEntries: redeem("ambassador-daverizuz"),
  redeemGrandSeriesEntries: redeem("grand-series", schemas.grandSeries),

  claimReward: async (campaignId: string, captchaToken?: string) => {
    const result = await fetchClient.POST(`${CAMPAIGN}/claims`, to(campaignId, captchaToken));
    return unwrapData(result, texts("claim reward", "claim reward"));
  },
};

import { $api, fetchClient } from "@/core/api/client";
import { isRefused } from "@/core/api/errors";
import { unwrap } from "@/core/api/unwrap";
import { useMutation } from "@/core/useMutation";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /v1/social/campaign-reminders": {
      body: CampaignReminder;
      reply: { success: boolean; message?: string };
    };
  }
}

interface CampaignReminder {
  contactId: string;
  campaignId: string;
}

/** The backend completes this campaign once for every invited friend who qualifies. */
export const REFERRAL_CAMPAIGN_ID = "invite-rush-referral-qualified-campaign";

const times = { staleTime: 300_000, gcTime: 600_000 };

/** Unlike the task engine's queries of the same names, these two give the whole envelope. */
export const useActiveCampaigns = (enabled = true) =>
  $api.useQuery("get", "/v1/points/campaigns/active", undefined, { enabled, ...times });

export const useCampaignsByType = (campaignType: string, enabled = true) =>
  $api.useQuery(
    "get",
    "/v1/points/campaigns/type/{campaignType}",
    { params: { path: { campaignType } } },
    { enabled, ...times },
  );

export const useSendCampaignReminder = () =>
  useMutation({
    mutationFn: async (body: CampaignReminder) =>
      unwrap(await fetchClient.POST("/v1/social/campaign-reminders", { body })),
    // At worst, a retry after a lost reply reminds the friend twice.
    retry: (failures, error) => failures < 2 && !isRefused(error),
  });

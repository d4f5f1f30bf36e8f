import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { status } from "@/core/api/schemas";
import { unwrap, unwrapData, unwrapOptional, unwrapOrNull } from "@/core/api/unwrap";
import { mapDisplaySeries, type WireDisplaySeries } from "@/features/fridaydraw/mappers";
import type { FridayDrawDisplaySeries } from "@/features/fridaydraw/model";
import { fridayDrawService } from "@/features/fridaydraw/service";
import { listsOf } from "../campaigns/drafts";
import type {
  FridayDrawAdminCampaign as Campaign,
  FridayDrawCampaignCreateRequest,
  FridayDrawCampaignUpdateRequest,
} from "./records";

export type DisplaySeriesInput = Pick<FridayDrawDisplaySeries, "orgType" | "displayCardCount">;

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/admin/friday-draw/campaigns": {
      query: { orgType?: string | undefined };
      data: { items?: Campaign[] | null };
    };
    "POST /v1/admin/friday-draw/campaigns": {
      body: FridayDrawCampaignCreateRequest;
      data: Campaign;
    };
    "GET /v1/admin/friday-draw/campaigns/{campaignId}": { data: Campaign };
    "PATCH /v1/admin/friday-draw/campaigns/{campaignId}": {
      body: FridayDrawCampaignUpdateRequest;
      data: Campaign;
    };
    "DELETE /v1/admin/friday-draw/campaigns/{campaignId}": { data: unknown };
    "POST /v1/admin/friday-draw/campaigns/{campaignId}/activate": { data: unknown };
    "POST /v1/admin/friday-draw/campaigns/{campaignId}/terminate": { data: unknown };
    "PUT /v1/admin/friday-draw/display-series": {
      body: DisplaySeriesInput;
      data: WireDisplaySeries;
    };
  }
}

const list = "/v1/admin/friday-draw/campaigns";
const one = `${list}/{campaignId}`;
const of = (campaignId: string) => ({ params: { path: { campaignId } } });

const campaignSchema = z.object({
  status: status.nullish(),
  prizeTiers: z.array(z.object({ rewardValue: z.string().nullish() })).nullish(),
});

const messages = (verb: string) => ({
  failed: `Failed to ${verb} campaign`,
  missing: `Invalid ${verb} campaign response`,
});

async function getCampaign(campaignId: string) {
  const result = await fetchClient.GET(one, of(campaignId));
  const sent = unwrapOrNull(result, "Failed to get campaign", campaignSchema);
  return sent && { ...sent, ...listsOf(sent) };
}

export const fridayDrawAdminService = {
  getCampaign,

  listCampaigns: async (query: { orgType?: string } = {}) => {
    const result = await fetchClient.GET(list, {
      params: { query: { orgType: query.orgType || undefined } },
    });
    return unwrapOptional(result, "Failed to list campaigns")?.items ?? [];
  },

  createCampaign: async (body: FridayDrawCampaignCreateRequest) =>
    unwrapData(await fetchClient.POST(list, { body }), messages("create")),

  updateCampaign: async (campaignId: string, body: FridayDrawCampaignUpdateRequest) => {
    const result = await fetchClient.PATCH(one, { ...of(campaignId), body });
    const sent = unwrapData(result, messages("update"), campaignSchema);
    return { ...sent, ...listsOf(sent) };
  },

  activateCampaign: async (campaignId: string) => {
    unwrap(
      await fetchClient.POST(`${one}/activate`, of(campaignId)),
      "Failed to activate campaign",
    );
    // The campaign is live by now, so a failed read must not fail the activation.
    const campaign = await getCampaign(campaignId).catch(() => null);
    return { campaignId, status: campaign?.status ?? "ACTIVE" };
  },

  terminateCampaign: async (campaignId: string) => {
    unwrap(
      await fetchClient.POST(`${one}/terminate`, of(campaignId)),
      "Failed to terminate campaign",
    );
    return { campaignId, status: "TERMINATED" };
  },

  deleteCampaign: async (campaignId: string) => {
    unwrap(await fetchClient.DELETE(one, of(campaignId)), "Failed to delete campaign");
  },

  getDisplaySeries: () => fridayDrawService.getDisplaySeries(),

  setDisplaySeries: async (body: DisplaySeriesInput) => {
    const result = await fetchClient.PUT("/v1/admin/friday-draw/display-series", { body });
    return mapDisplaySeries(unwrapOptional(result, "Failed to set display series"));
  },
};

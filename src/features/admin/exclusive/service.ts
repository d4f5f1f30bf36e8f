import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { status } from "@/core/api/schemas";
import { unwrapData, unwrapOptional, unwrapOrNull } from "@/core/api/unwrap";
import type { ExclusiveCampaign } from "@/features/ambassador/exclusive/model";
import type { NumberedPage } from "@/features/ambassador/model";
import { numberedPageOf } from "@/features/ambassador/service";
import { listsOf } from "../campaigns/drafts";
import type {
  ExclusiveCampaignPayload,
  ExclusiveEntryVerifyResult,
  ExclusiveParticipant,
  ExclusiveResult,
} from "./records";

export interface PageQuery {
  page: number;
  pageSize: number;
}

type List<Item> = { query: PageQuery; data: Partial<NumberedPage<Item>> };
type Verify = { body: { email: string }; data: ExclusiveEntryVerifyResult };

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/admin/ambassador-daverizuz/campaigns": List<ExclusiveCampaign>;
    "POST /v1/admin/ambassador-daverizuz/campaigns": {
      body: ExclusiveCampaignPayload;
      data: { campaignId: string };
    };
    "GET /v1/admin/ambassador-daverizuz/campaigns/{campaignId}": { data: ExclusiveCampaign };
    "PATCH /v1/admin/ambassador-daverizuz/campaigns/{campaignId}": {
      body: ExclusiveCampaignPayload;
      data: object;
    };
    "DELETE /v1/admin/ambassador-daverizuz/campaigns/{campaignId}": { data: object };
    "POST /v1/admin/ambassador-daverizuz/campaigns/{campaignId}/activate": { data: object };
    "POST /v1/admin/ambassador-daverizuz/campaigns/{campaignId}/terminate": { data: object };
    "POST /v1/admin/ambassador-daverizuz/campaigns/{campaignId}/draw": {
      data: { resultCount: number; rewardRecordCount: number };
    };
    "GET /v1/admin/ambassador-daverizuz/campaigns/{campaignId}/participants": List<ExclusiveParticipant>;
    "GET /v1/admin/ambassador-daverizuz/campaigns/{campaignId}/results": List<ExclusiveResult>;
    "POST /v1/admin/ambassador-daverizuz/vevozavo/card-activate/verify": Verify;
    "POST /v1/admin/ambassador-daverizuz/vevozavo/first-spend/verify": Verify;
  }
}

const root = "/v1/admin/ambassador-daverizuz";
const one = `${root}/campaigns/{campaignId}`;
const of = (campaignId: string) => ({ params: { path: { campaignId } } });

const messages = (verb: string, doing: string, subject = "daverizuz campaign") => ({
  failed: `Failed to ${verb} ${subject}`,
  missing: `Empty response when ${doing} ${subject}`,
});

const campaignSchema = z.object({
  status,
  prizeTiers: z.array(z.object({ rewardAmount: z.string().nullish() })).nullish(),
});

export async function listExclusiveDaverizuzCampaigns(query: PageQuery) {
  const result = await fetchClient.GET(`${root}/campaigns`, { params: { query } });
  return numberedPageOf(unwrapOptional(result, "Failed to load daverizuz campaigns"));
}

export async function getExclusiveDaverizuzCampaign(id: string) {
  const result = await fetchClient.GET(one, of(id));
  const sent = unwrapOrNull(result, "Failed to load daverizuz campaign", campaignSchema);
  return sent && { ...sent, ...listsOf(sent) };
}

export const createExclusiveDaverizuzCampaign = async (body: ExclusiveCampaignPayload) =>
  unwrapData(await fetchClient.POST(`${root}/campaigns`, { body }), messages("create", "creating"));

export const updateExclusiveDaverizuzCampaign = async (
  id: string,
  body: ExclusiveCampaignPayload,
) => unwrapData(await fetchClient.PATCH(one, { ...of(id), body }), messages("update", "updating"));

export const activateExclusiveDaverizuzCampaign = async (id: string) =>
  unwrapData(await fetchClient.POST(`${one}/activate`, of(id)), messages("activate", "activating"));

export const terminateExclusiveDaverizuzCampaign = async (id: string) =>
  unwrapData(
    await fetchClient.POST(`${one}/terminate`, of(id)),
    messages("terminate", "terminating"),
  );

export const deleteExclusiveDaverizuzCampaign = async (id: string) =>
  unwrapData(await fetchClient.DELETE(one, of(id)), messages("delete", "deleting"));

export const drawExclusiveDaverizuzCampaign = async (id: string) =>
  unwrapData(await fetchClient.POST(`${one}/draw`, of(id)), messages("draw", "drawing"));

export async function listExclusiveDaverizuzParticipants(campaignId: string, query: PageQuery) {
  const result = await fetchClient.GET(`${one}/participants`, {
    params: { path: { campaignId }, query },
  });
  return numberedPageOf(unwrapOptional(result, "Failed to load daverizuz participants"));
}

export async function listExclusiveDaverizuzResults(campaignId: string, query: PageQuery) {
  const result = await fetchClient.GET(`${one}/results`, {
    params: { path: { campaignId }, query },
  });
  return numberedPageOf(unwrapOptional(result, "Failed to load daverizuz results"));
}

export const verifyAdminExclusiveDaverizuzVevozavoCardActivate = async (body: Verify["body"]) =>
  unwrapData(
    await fetchClient.POST(`${root}/vevozavo/card-activate/verify`, { body }),
    messages("verify", "verifying", "card activation"),
  );

export const verifyAdminExclusiveDaverizuzVevozavoFirstSpend = async (body: Verify["body"]) =>
  unwrapData(
    await fetchClient.POST(`${root}/vevozavo/first-spend/verify`, { body }),
    messages("verify", "verifying", "first spend"),
  );

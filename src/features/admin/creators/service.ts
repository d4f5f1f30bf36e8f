import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { decimal } from "@/core/api/schemas";
import { unwrap, unwrapData, unwrapOptional } from "@/core/api/unwrap";
import type {
  AmbassadorProfile,
  AmbassadorRewardRecord,
  NumberedPage,
} from "@/features/ambassador/model";
import { numberedPageOf } from "@/features/ambassador/service";
import type {
  AdminAmbassadorListItem,
  AmbassadorRewardLedger,
  AmbassadorRewardPayout,
  AmbassadorSimulationResult,
  PayoutCompletion,
  PayoutRequest,
} from "./model";

export interface ListQuery {
  page?: number;
  pageSize?: number;
  /** The creator list names its sort field `sortType`, and the ledgers `sortBy`. */
  sortType?: "AMBASSADOR_SINCE";
  sortBy?: "totalUnpaidUsdCents";
  sortOrder?: "asc" | "desc";
}

export interface ReferralQuery {
  cursor?: string;
  limit?: number;
  search?: string;
}

export interface Reason {
  reason?: string | undefined;
}

type List<Item> = { query: ListQuery; data: Partial<NumberedPage<Item>> };
type Simulation = { body: { email: string }; data: AmbassadorSimulationResult };

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /v1/admin/ambassador/flag": { body: { email: string } & Reason };
    "GET /v1/admin/ambassador/users": List<AdminAmbassadorListItem>;
    "DELETE /v1/admin/ambassador/users/{userId}/flag": { body: Reason };
    "GET /v1/admin/ambassador/users/{userId}/profile": { data: AmbassadorProfile };
    "GET /v1/admin/ambassador/users/{userId}/referrals": {
      query: ReferralQuery;
      data: { items?: { id: string }[]; nextCursor?: string | null };
    };
    "GET /v1/admin/ambassador/reward-ledgers": List<AmbassadorRewardLedger>;
    "GET /v1/admin/ambassador/reward-records": List<AmbassadorRewardRecord>;
    "GET /v1/admin/ambassador/reward-records/{rewardRecordId}": { data: AmbassadorRewardRecord };
    "GET /v1/admin/ambassador/reward-payouts": List<AmbassadorRewardPayout>;
    "POST /v1/admin/ambassador/reward-payouts": {
      body: PayoutRequest;
      data: AmbassadorRewardPayout;
    };
    "GET /v1/admin/ambassador/reward-payouts/{payoutId}": { data: AmbassadorRewardPayout };
    "POST /v1/admin/ambassador/reward-payouts/{payoutId}/complete": {
      body: PayoutCompletion;
      data: AmbassadorRewardPayout;
    };
    "POST /v1/admin/ambassador/reward-payouts/{payoutId}/retry": {
      body: Reason;
      data: AmbassadorRewardPayout;
    };
    "POST /v1/admin/ambassador/simulations/vevozavo/card-activate": Simulation;
    "POST /v1/admin/ambassador/simulations/vevozavo/first-spend": Simulation;
  }
}

const root = "/v1/admin/ambassador";
const user = `${root}/users/{userId}`;
const payout = `${root}/reward-payouts/{payoutId}`;

const ledgersSchema = z.object({
  items: z
    .array(
      z.object({
        totalEarnedUsdCents: decimal,
        totalPaidUsdCents: decimal,
        totalUnpaidUsdCents: decimal,
      }),
    )
    .nullish(),
});

/** A payment without an id would not be protected from being made twice. */
const payoutSchema = z.object({ payoutId: z.string().min(1) });

const payoutMessages = (verb: string, doing: string) => ({
  failed: `Failed to ${verb} reward payout`,
  missing: `Empty response when ${doing} reward payout`,
});

const simulationMessages = (event: string) => ({
  failed: `Failed to simulate ${event}`,
  missing: `Empty response from ${event} simulation`,
});

export async function grantAmbassador(body: { email: string } & Reason) {
  unwrap(await fetchClient.POST(`${root}/flag`, { body }), "Failed to grant ambassador access");
}

export async function revokeAmbassador(userId: string, body: Reason) {
  const result = await fetchClient.DELETE(`${user}/flag`, { params: { path: { userId } }, body });
  unwrap(result, "Failed to revoke ambassador access");
}

export async function listAmbassadors(query: ListQuery) {
  const result = await fetchClient.GET(`${root}/users`, { params: { query } });
  return numberedPageOf(unwrapOptional(result, "Failed to load ambassadors"));
}

export async function getUserProfile(userId: string) {
  const result = await fetchClient.GET(`${user}/profile`, { params: { path: { userId } } });
  return unwrapOptional(result, "Failed to load ambassador profile");
}

export async function listUserReferrals(userId: string, query: ReferralQuery) {
  const params = { path: { userId }, query };
  const result = await fetchClient.GET(`${user}/referrals`, { params });
  const page = unwrapOptional(result, "Failed to load ambassador referrals");
  return { items: page?.items ?? [], nextCursor: page?.nextCursor ?? null };
}

export async function listRewardLedgers(query: ListQuery) {
  const result = await fetchClient.GET(`${root}/reward-ledgers`, { params: { query } });
  return numberedPageOf(unwrapOptional(result, "Failed to load reward ledgers", ledgersSchema));
}

export async function listRewardRecords(query: ListQuery) {
  const result = await fetchClient.GET(`${root}/reward-records`, { params: { query } });
  return numberedPageOf(unwrapOptional(result, "Failed to load reward records"));
}

export async function getRewardRecord(rewardRecordId: string) {
  const params = { path: { rewardRecordId } };
  const result = await fetchClient.GET(`${root}/reward-records/{rewardRecordId}`, { params });
  return unwrapOptional(result, "Failed to load reward record");
}

export async function listRewardPayouts(query: ListQuery) {
  const result = await fetchClient.GET(`${root}/reward-payouts`, { params: { query } });
  return numberedPageOf(unwrapOptional(result, "Failed to load reward payouts"));
}

export async function getRewardPayout(payoutId: string) {
  const result = await fetchClient.GET(payout, { params: { path: { payoutId } } });
  return unwrapOptional(result, "Failed to load reward payout");
}

export async function createRewardPayout(body: PayoutRequest) {
  const result = await fetchClient.POST(`${root}/reward-payouts`, { body });
  return unwrapData(result, payoutMessages("create", "creating"), payoutSchema);
}

export async function confirmRewardPayout(payoutId: string, body: PayoutCompletion) {
  const params = { path: { payoutId } };
  const result = await fetchClient.POST(`${payout}/complete`, { params, body });
  return unwrapData(result, payoutMessages("confirm", "confirming"));
}

export async function retryRewardPayout(payoutId: string, body: Reason) {
  const params = { path: { payoutId } };
  const result = await fetchClient.POST(`${payout}/retry`, { params, body });
  return unwrapData(result, payoutMessages("retry", "retrying"));
}

export async function simulateCardActivate(body: Simulation["body"]) {
  const result = await fetchClient.POST(`${root}/simulations/vevozavo/card-activate`, { body });
  return unwrapData(result, simulationMessages("card activation"));
}

export async function simulateFirstSpend(body: Simulation["body"]) {
  const result = await fetchClient.POST(`${root}/simulations/vevozavo/first-spend`, { body });
  return unwrapData(result, simulationMessages("first spend"));
}

export const nextLedgerPage = ({ page, total, pageSize }: NumberedPage<unknown>) =>
  page < Math.ceil(total / (pageSize || 20)) ? page + 1 : undefined;

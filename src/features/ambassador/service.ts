import { fetchClient } from "@/core/api/client";
import { unwrapData, unwrapOptional, unwrapOrNull } from "@/core/api/unwrap";
import {
  EMPTY_REVENUE_SUMMARY,
  type AmbassadorDashboardSummary,
  type AmbassadorProfile,
  type AmbassadorRewardRecord,
  type CreatorBonusMilestone,
  type CursorPage,
  type DownlineCounts,
  type DownlinePage,
  type NumberedPage,
  type ReferralBinding,
  type UplineDownlinePage,
  type UplinePage,
  type UplineRewardRule,
} from "./model";
import {
  dashboardSummarySchema,
  milestonesSchema,
  rewardRecordsSchema,
  uplineDownlinesSchema,
  uplineRecordsSchema,
} from "./schemas";
import type { DashboardTimeRangeFilter } from "./timeRange";

export type CursorQuery = { cursor?: string | undefined; limit?: number | undefined };
export type ReferralsQuery = CursorQuery & { search?: string | undefined };
export type PageQuery = { page?: number; pageSize?: number };
export type UplineQuery = DashboardTimeRangeFilter & PageQuery;
export type DownlinesQuery = CursorQuery & {
  downlineType?: "AMBASSADOR" | "NON_AMBASSADOR" | undefined;
  referralStartTime?: string | undefined;
  referralEndTime?: string | undefined;
};

interface ReferralUpline {
  meIsAmbassador: boolean;
  upline: unknown;
}

interface ReferralNetwork extends ReferralUpline, DownlineCounts {
  downlines: unknown[];
  nextCursor: string | null;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/ambassador/profile/me": { data: AmbassadorProfile };
    "PUT /v1/ambassador/profile/me/invite-code": { data: AmbassadorProfile };
    "GET /v1/ambassador/dashboard/summary": {
      query: { allTime: boolean };
      data: AmbassadorDashboardSummary;
    };
    "GET /v1/ambassador/referrals/me": { data: { referral?: ReferralBinding | null } };
    "POST /v1/ambassador/referrals": { body: { inviteCode: string }; data: object };
    "GET /v1/ambassador/referrals": { query: ReferralsQuery; data: Partial<CursorPage<unknown>> };
    "GET /v1/ambassador/reward-records": {
      query: PageQuery;
      data: Partial<NumberedPage<AmbassadorRewardRecord>>;
    };
    "GET /v1/ambassador/reward-payouts": { query: PageQuery; data: Partial<NumberedPage<unknown>> };
    "GET /v1/ambassador/milestone/me": { data: { items?: CreatorBonusMilestone[] } };
    "GET /v1/ambassador/upline-reward-bps": { data: { items?: UplineRewardRule[] } };
    "GET /v1/ambassador/upline-ambassador/downlines": {
      query: UplineQuery;
      data: UplineDownlinePage;
    };
    "GET /v1/ambassador/upline-ambassador/downlines/{downlineAmbassadorUserId}/reward-records": {
      query: UplineQuery;
      data: UplinePage<AmbassadorRewardRecord>;
    };
    "GET /v1/ambassador/invite-codes/{inviteCode}": { data: object };
    "GET /v1/universal-referrals/me/downlines": {
      query: DownlinesQuery;
      data: Partial<DownlinePage>;
    };
    "GET /v1/universal-referrals/me/network": { query: CursorQuery; data: ReferralNetwork };
    "GET /v1/universal-referrals/me/upline": { data: ReferralUpline };
  }
}

const cursorPageOf = <Item>(data: Partial<CursorPage<Item>> | null): CursorPage<Item> => ({
  items: data?.items ?? [],
  nextCursor: data?.nextCursor ?? null,
});

export const numberedPageOf = <Item>(
  data: Partial<NumberedPage<Item>> | null,
): NumberedPage<Item> => ({
  items: data?.items ?? [],
  total: data?.total ?? 0,
  page: data?.page ?? 1,
  pageSize: data?.pageSize ?? 0,
});

const countsOf = (data: Partial<DownlineCounts> | null): DownlineCounts => ({
  totalCount: data?.totalCount ?? 0,
  ambassadorCount: data?.ambassadorCount ?? 0,
  filteredCount: data?.filteredCount ?? 0,
  filteredAmbassadorCount: data?.filteredAmbassadorCount ?? 0,
});

const emptyUplinePage: UplinePage<never> = {
  ...numberedPageOf<never>(null),
  pageSummary: EMPTY_REVENUE_SUMMARY,
  filteredSummary: EMPTY_REVENUE_SUMMARY,
  lifetimeSummary: EMPTY_REVENUE_SUMMARY,
};

const noUpline: ReferralUpline = { meIsAmbassador: false, upline: null };

/** Null for a user who has no ambassador profile. */
export const getMyProfile = async () =>
  unwrapOrNull(
    await fetchClient.GET("/v1/ambassador/profile/me"),
    "Failed to load ambassador profile",
  );

export const syncMyInviteCode = async () =>
  unwrapData(await fetchClient.PUT("/v1/ambassador/profile/me/invite-code"), {
    failed: "Failed to sync invite code",
    missing: "Empty response when syncing invite code",
  });

export const getMyDashboardSummary = async () =>
  unwrapOrNull(
    await fetchClient.GET("/v1/ambassador/dashboard/summary", {
      params: { query: { allTime: false } },
    }),
    "Failed to load dashboard summary",
    dashboardSummarySchema,
  );

export const getMyReferral = async () =>
  unwrapOrNull(await fetchClient.GET("/v1/ambassador/referrals/me"), "Failed to load referral")
    ?.referral ?? null;

/** A failure has the backend's message or an empty one, so that the screen can use a translated text. */
export const bindReferral = async (body: { inviteCode: string }) =>
  unwrapData(await fetchClient.POST("/v1/ambassador/referrals", { body }), "");

export async function listMyReferrals(query: ReferralsQuery) {
  const result = await fetchClient.GET("/v1/ambassador/referrals", { params: { query } });
  return cursorPageOf(unwrapOptional(result, "Failed to load referrals"));
}

export async function listMyRewardRecords(query: PageQuery) {
  const result = await fetchClient.GET("/v1/ambassador/reward-records", { params: { query } });
  return numberedPageOf(
    unwrapOptional(result, "Failed to load reward records", rewardRecordsSchema),
  );
}

export async function listMyRewardPayouts(query: PageQuery) {
  const result = await fetchClient.GET("/v1/ambassador/reward-payouts", { params: { query } });
  return numberedPageOf(unwrapOptional(result, "Failed to load reward payouts"));
}

export async function getMyAmbassadorMilestoneSummary() {
  const result = await fetchClient.GET("/v1/ambassador/milestone/me");
  return unwrapOptional(result, "Failed to load milestone summary", milestonesSchema)?.items ?? [];
}

export async function listAmbassadorUplineRewardBps() {
  const result = await fetchClient.GET("/v1/ambassador/upline-reward-bps");
  return unwrapOptional(result, "Failed to load upline reward config")?.items ?? [];
}

export async function listMyUniversalReferralDownlines(
  query: DownlinesQuery,
): Promise<DownlinePage> {
  const data = unwrapOptional(
    await fetchClient.GET("/v1/universal-referrals/me/downlines", { params: { query } }),
    "Failed to load referred users",
  );
  return { ...cursorPageOf(data), ...countsOf(data) };
}

export const getMyUniversalReferralNetwork = async (query: CursorQuery): Promise<ReferralNetwork> =>
  unwrapOptional(
    await fetchClient.GET("/v1/universal-referrals/me/network", { params: { query } }),
    "Failed to load referral network",
  ) ?? { ...noUpline, ...countsOf(null), downlines: [], nextCursor: null };

export const getMyUniversalReferralUpline = async () =>
  unwrapOptional(
    await fetchClient.GET("/v1/universal-referrals/me/upline"),
    "Failed to load referral upline",
  ) ?? noUpline;

export const listMyUplineDownlines = async (query: UplineQuery): Promise<UplineDownlinePage> =>
  unwrapOptional(
    await fetchClient.GET("/v1/ambassador/upline-ambassador/downlines", { params: { query } }),
    "Failed to load creator earnings",
    uplineDownlinesSchema,
  ) ?? emptyUplinePage;

export const listMyUplineRecordsForDownline = async (
  downlineAmbassadorUserId: string,
  query: UplineQuery,
): Promise<UplinePage<AmbassadorRewardRecord>> =>
  unwrapOptional(
    await fetchClient.GET(
      "/v1/ambassador/upline-ambassador/downlines/{downlineAmbassadorUserId}/reward-records",
      { params: { path: { downlineAmbassadorUserId }, query } },
    ),
    "Failed to load creator earnings history",
    uplineRecordsSchema,
  ) ?? emptyUplinePage;

export const getByInviteCode = async (inviteCode: string) =>
  unwrapOrNull(
    await fetchClient.GET("/v1/ambassador/invite-codes/{inviteCode}", {
      params: { path: { inviteCode } },
    }),
    "Failed to lookup invite code",
  );

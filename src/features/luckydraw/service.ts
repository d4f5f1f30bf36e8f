import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import type { ApiEnvelope } from "@/core/api/endpoints";
import type { ApiResult } from "@/core/api/restClient";
import { address, baseUnits, orNone, rowsOf, soundRows, status } from "@/core/api/schemas";
import { unwrapData, unwrapOptional, unwrapOrNull } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import type {
  ActivateGroupRequest,
  CancelActiveGroupResult,
  ClaimLuckyDrawResult,
  CreateDraftGroupRequest,
  CursorPage,
  DrawLuckyDrawResult,
  JoinedLuckyDraw,
  LuckyDrawGroup,
  LuckyDrawJoiner,
  LuckyDrawWeeklyStats,
  LuckyDrawWinner,
  MyGroupsParams,
  PageParams,
  UserClaimStatusResponse,
} from "./model";

interface Paged<Item, Query = PageParams> {
  query: Query;
  data: CursorPage<Item>;
}
type Searched<Item> = Paged<Item, PageParams & { username: string }>;

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/luckydraw/stats/weekly": { data: LuckyDrawWeeklyStats };
    "POST /v1/luckydraw/groups": { body: CreateDraftGroupRequest; data: LuckyDrawGroup };
    "GET /v1/luckydraw/groups/{shareCode}": { data: LuckyDrawGroup };
    "GET /v1/luckydraw/groups/{shareCode}/claims/me": { data: UserClaimStatusResponse };
    "POST /v1/luckydraw/groups/{shareCode}/join": { data: unknown };
    "POST /v1/luckydraw/groups/{shareCode}/draw": { data: DrawLuckyDrawResult };
    "POST /v1/luckydraw/groups/{shareCode}/claims": { data: ClaimLuckyDrawResult };
    "GET /v1/luckydraw/groups/id/{groupId}": { data: LuckyDrawGroup };
    "PATCH /v1/luckydraw/groups/id/{groupId}": {
      body: { status: "ACTIVE"; rewardAmounts: string[] } | { status: "CANCELLED" };
      data: Partial<LuckyDrawGroup> & CancelActiveGroupResult;
    };
    "GET /v1/luckydraw/groups/id/{groupId}/claims/me": { data: UserClaimStatusResponse };
    "GET /v1/luckydraw/groups/id/{groupId}/joiners": Paged<LuckyDrawJoiner>;
    "GET /v1/luckydraw/groups/id/{groupId}/joiners/search": Searched<LuckyDrawJoiner>;
    "GET /v1/luckydraw/groups/id/{groupId}/winners": Paged<LuckyDrawWinner>;
    "GET /v1/luckydraw/groups/id/{groupId}/winners/search": Searched<LuckyDrawWinner>;
    "GET /v1/users/me/luckydraw-groups": Paged<LuckyDrawGroup, MyGroupsParams>;
    "GET /v1/users/me/luckydraw-groups/joined": Paged<JoinedLuckyDraw>;
    "GET /v1/users/me/luckydraw-groups/draft": { data: LuckyDrawGroup };
  }
}

const log = logger.child({ service: "LuckyDrawService" });

const GROUP = "/v1/luckydraw/groups/{shareCode}";
const GROUP_BY_ID = "/v1/luckydraw/groups/id/{groupId}";
const MY_GROUPS = "/v1/users/me/luckydraw-groups";

const shareSchema = z.object({ rewardAmount: orNone(baseUnits) });
const claimStatusSchema = z.object({ userLuckyDraw: shareSchema.nullish() });
const groupSchema = z.object({
  status: status.nullish(),
  totalRewards: orNone(baseUnits),
  totalClaimedRewards: orNone(baseUnits),
  claimedLuckyDraws: z.array(shareSchema).nullish(),
});
/** A draft's vault is paid, so it must lie on a chain that the app knows. */
const draftSchema = groupSchema.extend({
  vaultAccountAddress: orNone(address),
});
const joinedSchema = z.object({ group: groupSchema });

type Result<Data> = ApiResult<ApiEnvelope<Data> | undefined>;

const LOAD_FAILED = "Failed to load lucky draw";

function unwrapPage<Item>(
  result: Result<CursorPage<Item>>,
  item: z.ZodType = z.object({}),
): CursorPage<Item> {
  const page = unwrapOptional(result, LOAD_FAILED, z.object({ data: rowsOf(item) }));
  return { hasMore: false, ...page, data: soundRows(page?.data, item) };
}

const unwrapChange = <Data>(result: Result<Data>, action: string, schema?: z.ZodType) =>
  unwrapData(
    result,
    { failed: `Failed to ${action}`, missing: `No data returned from ${action}` },
    schema,
  );

const byCode = (shareCode: string, captchaToken?: string) => ({
  params: { path: { shareCode } },
  headers: { "X-Hcaptcha-Token": captchaToken || undefined },
});
const byId = (groupId: string) => ({ params: { path: { groupId } } });
const pageOf = <Query>(groupId: string, query: Query) => ({ params: { path: { groupId }, query } });

const cancel = (groupId: string) =>
  fetchClient.PATCH(GROUP_BY_ID, { ...byId(groupId), body: { status: "CANCELLED" } });

export interface SearchParams extends PageParams {
  /** Matched against user names. */
  query: string;
}

export const luckyDrawService = {
  getWeeklyStats: async () =>
    unwrapOptional(await fetchClient.GET("/v1/luckydraw/stats/weekly"), LOAD_FAILED),

  async createDraftGroup(this: void, body: CreateDraftGroupRequest) {
    const result = await fetchClient.POST("/v1/luckydraw/groups", { body });
    return unwrapChange(result, "create draft lucky draw group", draftSchema);
  },

  getMyDraftGroup: async () =>
    unwrapOrNull(await fetchClient.GET(`${MY_GROUPS}/draft`), LOAD_FAILED, draftSchema),

  cancelDraftGroup: async (groupId: string) =>
    unwrapChange(await cancel(groupId), "cancel draft group"),

  cancelActiveGroup: async (groupId: string): Promise<CancelActiveGroupResult> =>
    unwrapChange(
      await cancel(groupId),
      "cancel active group",
      z.object({ remainingTotalRewards: orNone(baseUnits) }),
    ),

  async activateGroup({ groupId, rewardAmounts }: ActivateGroupRequest) {
    const body = { status: "ACTIVE" as const, rewardAmounts };
    const result = await fetchClient.PATCH(GROUP_BY_ID, { ...byId(groupId), body });
    return unwrapChange(result, "activate lucky draw group");
  },

  async getLuckyDrawInfo(shareCode: string) {
    const result = await fetchClient.GET(GROUP, byCode(shareCode));
    const group = unwrapOrNull(result, LOAD_FAILED, groupSchema);
    // An empty row among the joiners must not end the draw's page.
    return group && { ...group, joiners: group.joiners?.filter((joiner) => joiner !== null) };
  },

  getLuckyDrawInfoByGroupId: async (groupId: string) =>
    unwrapOptional(await fetchClient.GET(GROUP_BY_ID, byId(groupId)), LOAD_FAILED, groupSchema),

  async getUserClaimStatus(shareCode: string) {
    const result = await fetchClient.GET(`${GROUP}/claims/me`, byCode(shareCode));
    return unwrapOrNull(result, LOAD_FAILED, claimStatusSchema);
  },

  async getUserClaimStatusByGroupId(groupId: string) {
    const result = await fetchClient.GET(`${GROUP_BY_ID}/claims/me`, byId(groupId));
    return unwrapOptional(result, LOAD_FAILED, claimStatusSchema);
  },

  async joinLuckyDraw(shareCode: string, captchaToken?: string) {
    const result = await fetchClient.POST(`${GROUP}/join`, byCode(shareCode, captchaToken));
    return unwrapChange(result, "join lucky draw");
  },

  async drawLuckyDraw(shareCode: string, captchaToken?: string) {
    log.info("Recording draw action for lucky draw", { shareCode });
    const result = await fetchClient.POST(`${GROUP}/draw`, byCode(shareCode, captchaToken));
    return unwrapChange(result, "draw lucky draw", claimStatusSchema);
  },

  async claimLuckyDraw(shareCode: string, captchaToken?: string) {
    const result = await fetchClient.POST(`${GROUP}/claims`, byCode(shareCode, captchaToken));
    return unwrapChange(result, "claim lucky draw", shareSchema);
  },

  getMyGroups: async (query: MyGroupsParams = {}) =>
    unwrapPage(await fetchClient.GET(MY_GROUPS, { params: { query } }), groupSchema),

  getJoinedGroups: async (query: PageParams = {}) =>
    unwrapPage(await fetchClient.GET(`${MY_GROUPS}/joined`, { params: { query } }), joinedSchema),

  getJoiners: async (groupId: string, page: PageParams = {}) =>
    unwrapPage(await fetchClient.GET(`${GROUP_BY_ID}/joiners`, pageOf(groupId, page))),

  async searchJoiners(this: void, groupId: string, { query: username, ...page }: SearchParams) {
    const options = pageOf(groupId, { username, ...page });
    return unwrapPage(await fetchClient.GET(`${GROUP_BY_ID}/joiners/search`, options));
  },

  getWinners: async (groupId: string, page: PageParams = {}) =>
    unwrapPage(await fetchClient.GET(`${GROUP_BY_ID}/winners`, pageOf(groupId, page)), shareSchema),

  async searchWinners(this: void, groupId: string, { query: username, ...page }: SearchParams) {
    const options = pageOf(groupId, { username, ...page });
    return unwrapPage(await fetchClient.GET(`${GROUP_BY_ID}/winners/search`, options), shareSchema);
  },
};

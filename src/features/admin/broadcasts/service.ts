import { fetchClient } from "@/core/api/client";
import type { ApiEnvelope } from "@/core/api/endpoints";
import type { ApiResult } from "@/core/api/restClient";
import { unwrapData, unwrapOptional, unwrapOrNull } from "@/core/api/unwrap";
import type { NumberedPage } from "@/features/ambassador/model";
import type { Broadcast, BroadcastRequest, BroadcastStatus } from "./model";

export interface BroadcastQuery {
  status?: BroadcastStatus;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/admin/notifications/broadcasts": {
      query?: BroadcastQuery;
      data: NumberedPage<Broadcast>;
    };
    "POST /v1/admin/notifications/broadcasts": { body: BroadcastRequest; data: Broadcast };
    "GET /v1/admin/notifications/broadcasts/{broadcastId}": { data: Broadcast };
    "PATCH /v1/admin/notifications/broadcasts/{broadcastId}": {
      body: BroadcastRequest;
      data: Broadcast;
    };
    "PUT /v1/admin/notifications/broadcasts/{broadcastId}/cancel": { data: Broadcast };
  }
}

const root = "/v1/admin/notifications/broadcasts";
const one = `${root}/{broadcastId}`;
const of = (broadcastId: string) => ({ params: { path: { broadcastId } } });

/** These endpoints may wrap their payload in a second envelope. */
function innermost<Data>(result: ApiResult<ApiEnvelope<Data> | undefined>) {
  const inner: unknown = result.data?.data;
  const isEnvelope = Object.hasOwn(inner ?? {}, "data");
  return isEnvelope ? ({ ...result, data: inner } as typeof result) : result;
}

const changed = (result: ApiResult<ApiEnvelope<Broadcast> | undefined>, verb: string) =>
  unwrapData(innermost(result), {
    failed: `Failed to ${verb} broadcast`,
    missing: `Invalid ${verb} broadcast response`,
  });

export const broadcastService = {
  async list(query: BroadcastQuery = {}): Promise<NumberedPage<Broadcast>> {
    const result = await fetchClient.GET(root, { params: { query } });
    const page = unwrapOptional(innermost(result), "Failed to list broadcasts");
    return page ?? { items: [], total: 0, page: 1, pageSize: 20 };
  },

  get: async (id: string) =>
    unwrapOrNull(innermost(await fetchClient.GET(one, of(id))), "Failed to get broadcast"),

  create: async (body: BroadcastRequest) =>
    changed(await fetchClient.POST(root, { body }), "create"),

  update: async (id: string, body: BroadcastRequest) =>
    changed(await fetchClient.PATCH(one, { ...of(id), body }), "update"),

  cancel: async (id: string) => changed(await fetchClient.PUT(`${one}/cancel`, of(id)), "cancel"),
};

import { fetchClient } from "@/core/api/client";
import { InvalidReply } from "@/core/api/errors";
import type { ApiResult } from "@/core/api/restClient";
import { unwrap } from "@/core/api/unwrap";
import type { NotificationPage } from "./model";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/notifications": {
      query: { cursor: string | undefined; limit: string; unreadOnly: "true" | undefined };
      reply: NotificationPage;
    };
    "GET /v1/notifications/unread-count": { reply: { unreadCount: number } };
    "PATCH /v1/notifications/mark-read": { body: { notificationIds: string[] } };
    "PATCH /v1/notifications/mark-all-read": { data: unknown };
  }
}

export interface NotificationParams {
  unreadOnly?: boolean;
}

function bodyOf<Body>(result: ApiResult<Body>, failed: string) {
  const body = unwrap(result, failed);
  if (!body) throw new InvalidReply(failed);
  return body;
}

export async function getNotifications({ unreadOnly }: NotificationParams, cursor?: string) {
  const query = { cursor, limit: "20", unreadOnly: unreadOnly ? "true" : undefined } as const;
  const result = await fetchClient.GET("/v1/notifications", { params: { query } });
  return bodyOf(result, "Failed to fetch notifications");
}

export const getUnreadCount = async () =>
  bodyOf(await fetchClient.GET("/v1/notifications/unread-count"), "Failed to count notifications");

export async function markRead(notificationIds: string[]) {
  const body = { notificationIds };
  const { error } = await fetchClient.PATCH("/v1/notifications/mark-read", { body });
  if (error !== undefined) throw new Error("Failed to mark notifications as read");
}

export async function markAllRead() {
  const { error } = await fetchClient.PATCH("/v1/notifications/mark-all-read");
  if (error !== undefined) throw new Error("Failed to mark all notifications as read");
}

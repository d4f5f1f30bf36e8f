import { fetchClient } from "@/core/api/client";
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

export async function getNotifications({ unreadOnly }: NotificationParams, cursor?: string) {
  const { data } = await fetchClient.GET("/v1/notifications", {
    params: { query: { cursor, limit: "20", unreadOnly: unreadOnly ? "true" : undefined } },
  });
  if (!data) throw new Error("Failed to fetch notifications");
  return data;
}

export async function getUnreadCount() {
  const { data } = await fetchClient.GET("/v1/notifications/unread-count");
  if (!data) console.warn("Unread count endpoint returned no data. API might need update.");
  return data ?? { unreadCount: 0 };
}

export async function markRead(notificationIds: string[]) {
  const body = { notificationIds };
  const { error } = await fetchClient.PATCH("/v1/notifications/mark-read", { body });
  if (error !== undefined) throw new Error("Failed to mark notifications as read");
}

export async function markAllRead() {
  const { error } = await fetchClient.PATCH("/v1/notifications/mark-all-read");
  if (error !== undefined) throw new Error("Failed to mark all notifications as read");
}

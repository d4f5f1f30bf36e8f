import { useMemo, useState } from "react";
import { logger } from "@/core/logger";
import { filterByTag, isUnread, notificationsOf, type NotificationTag } from "./model";
import {
  useMarkAllNotificationsAsRead,
  useMarkNotificationsAsRead,
  useNotifications as useNotificationPages,
  useRefreshNotifications,
  useUnreadNotificationCount,
} from "./queries";

const log = logger.child({ hook: "useNotifications" });

/** The inbox under the chosen tag. `query` is for `PagedList`. */
export function useNotifications() {
  const query = useNotificationPages();
  const count = useUnreadNotificationCount();
  const markOne = useMarkNotificationsAsRead();
  const markAll = useMarkAllNotificationsAsRead();
  const [activeTag, setActiveTag] = useState<NotificationTag>("all");

  const items = useMemo(() => notificationsOf(query.data?.pages), [query.data]);
  const filteredNotifications = useMemo(() => filterByTag(items, activeTag), [items, activeTag]);
  const { hasNextPage: hasMore, isFetchingNextPage: isLoadingMore } = query;

  return {
    query,
    filteredNotifications,
    activeTag,
    setActiveTag,
    loading: query.isLoading,
    error: query.error && (query.error.message || "Failed to load notifications"),
    unreadCount: count.data?.unreadCount ?? items.filter(isUnread).length,
    hasMore,
    isLoadingMore,
    refreshNotifications: useRefreshNotifications(),
    loadMore() {
      if (hasMore && !isLoadingMore) void query.fetchNextPage({ cancelRefetch: false });
    },
    markAsRead: (id: string) =>
      markOne.mutateAsync([id]).then(
        () => log.info("Marked notification as read", { id }),
        (error: unknown) => log.error("Failed to mark notification as read", { error, id }),
      ),
    markAllAsRead: () =>
      markAll.mutateAsync().then(
        () => log.info("Marked all notifications as read"),
        (error: unknown) => log.error("Failed to mark all notifications as read", { error }),
      ),
  };
}

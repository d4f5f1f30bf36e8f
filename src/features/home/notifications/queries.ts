import { useInfiniteQuery, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import {
  getNotifications,
  getUnreadCount,
  markAllRead,
  markRead,
  type NotificationParams,
} from "./service";

const all = ["notifications"];

export const notificationKeys = {
  all,
  lists: () => [...all, "list"],
  list: (params: NotificationParams) => [...all, "list", params],
  unreadCount: () => [...all, "unread-count"],
};

export const useNotifications = (params: NotificationParams = {}) =>
  useInfiniteQuery({
    queryKey: notificationKeys.list(params),
    queryFn: ({ pageParam }) => getNotifications(params, pageParam),
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ hasMore, nextCursor }) => (hasMore && nextCursor) || undefined,
    staleTime: 30_000,
    refetchOnWindowFocus: false,
  });

export const useUnreadNotificationCount = () =>
  useQuery({
    queryKey: notificationKeys.unreadCount(),
    queryFn: getUnreadCount,
    refetchInterval: 60_000,
    refetchOnWindowFocus: "always",
  });

/** The returned function reloads the lists and the count. */
export function useRefreshNotifications() {
  const client = useQueryClient();
  return () => client.invalidateQueries({ queryKey: notificationKeys.all });
}

/** Marking is idempotent, so it may be retried. */
function useMarking<Input>(mutationFn: (input: Input) => Promise<void>) {
  const refresh = useRefreshNotifications();
  return useMutation({ mutationFn, retry: 2, onSuccess: () => void refresh() });
}

export const useMarkNotificationsAsRead = () => useMarking(markRead);

export const useMarkAllNotificationsAsRead = () => useMarking<void>(markAllRead);

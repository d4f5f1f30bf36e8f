import {
  useInfiniteQuery,
  useQuery,
  useQueryClient,
  type InfiniteData,
} from "@tanstack/react-query";
import { useMutation } from "@/core/useMutation";
import { markAsRead, type NotificationPage } from "./model";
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

/**
 * Marking is idempotent, so it may be retried. The cached lists are marked too, because it would take
 * long to read all of their pages again.
 */
function useMarking<Input>(
  mutationFn: (input: Input) => Promise<void>,
  isMarked: (id: string, input: Input) => boolean,
) {
  const client = useQueryClient();
  const lists = { queryKey: notificationKeys.lists() };

  async function onSuccess(_: void, input: Input) {
    function mark(list: InfiniteData<NotificationPage> | undefined) {
      if (!list) return undefined;
      const pages = list.pages.map((page) => markAsRead(page, (id) => isMarked(id, input)));
      return { ...list, pages };
    }
    function markLists() {
      for (const { queryKey, state } of client.getQueryCache().findAll(lists)) {
        // A list that looked fresh would leave out what has arrived since it was read.
        client.setQueryData(queryKey, mark, { updatedAt: state.dataUpdatedAt });
      }
    }
    markLists();
    void client.invalidateQueries({ queryKey: notificationKeys.unreadCount() });
    // A read that is under way ends with the records as they were when it began.
    await client.refetchQueries({ ...lists, fetchStatus: "fetching" }, { cancelRefetch: false });
    markLists();
  }
  return useMutation({ mutationFn, retry: 2, onSuccess });
}

export const useMarkNotificationsAsRead = () => useMarking(markRead, (id, ids) => ids.includes(id));

export const useMarkAllNotificationsAsRead = () => useMarking<void>(markAllRead, () => true);

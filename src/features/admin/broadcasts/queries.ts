import { useQuery, useQueryClient } from "@tanstack/react-query";
import { keepChange } from "@/core/readAfterChanges";
import { useCommand } from "../kit/useCommand";
import type { Broadcast, BroadcastRequest } from "./model";
import { broadcastService, type BroadcastQuery } from "./service";

const all = ["broadcastAdmin"];

export const broadcastAdminKeys = {
  all,
  list: (query?: BroadcastQuery) => [...all, "list", query],
  detail: (id: string) => [...all, "detail", id],
};

export const useBroadcastList = (query?: BroadcastQuery) =>
  useQuery({
    queryKey: broadcastAdminKeys.list(query),
    queryFn: () => broadcastService.list(query),
    staleTime: 30_000,
  });

/** Polls while the broadcast is being sent. */
export const useBroadcast = (id = "") =>
  useQuery({
    queryKey: broadcastAdminKeys.detail(id),
    queryFn: () => broadcastService.get(id),
    enabled: !!id,
    staleTime: 15_000,
    refetchInterval: ({ state }) => state.data?.status === "PENDING" && 5000,
  });

/** Never retried: a repeat after a lost reply would notify every user again. */
export const useCreateBroadcast = () => useCommand(all, broadcastService.create, false);

export function useUpdateBroadcast() {
  const client = useQueryClient();
  return useCommand(all, async ({ id, request }: { id: string; request: BroadcastRequest }) => {
    const broadcast = await broadcastService.update(id, request);
    // Only what still waits can be edited, so a read with another status is newer.
    keepChange<Broadcast | null>(client, broadcastAdminKeys.detail(id), (read) =>
      read && read.status !== broadcast.status ? read : broadcast,
    );
    return broadcast;
  });
}

export const useCancelBroadcast = () =>
  useCommand(all, async (id: string) => {
    try {
      return await broadcastService.cancel(id);
    } catch (error) {
      // A cancellation that landed while its reply was lost is refused when it is sent again.
      const broadcast = await broadcastService.get(id).catch(() => null);
      if (broadcast?.status === "CANCELLED") return broadcast;
      throw error;
    }
  });

import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useCommand } from "../kit/useCommand";
import type { BroadcastRequest } from "./model";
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
    client.setQueryData(broadcastAdminKeys.detail(id), broadcast);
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

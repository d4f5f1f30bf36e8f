import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { sendOnce } from "@/core/api/sendOnce";
import { keepChange } from "@/core/readAfterChanges";
import { useMutation } from "@/core/useMutation";
import { readStanding, untilWinners } from "@/features/fridaydraw/afterDraw";
import { useIsCovered } from "@/ui/useIsCovered";
import { useRefreshOwnBalances } from "@/wallet/balances/refreshOwn";
import type { CursorQuery } from "../service";
import { endPollInterval, isRevealed, statePollInterval } from "./drawStatus";
import type { ExclusiveClaimStatus, MyExclusiveDraw } from "./model";
import * as service from "./service";

type Id = string | null | undefined;

const all = ["exclusive-daverizuz"];

export const exclusiveDaverizuzKeys = {
  all,
  myState: () => [...all, "me"],
  myStateForCampaign: (id: Id) => [...all, "me", "campaign", id ?? ""],
  campaign: (id: Id) => [...all, "campaign", id ?? ""],
  myClaimStatus: (id: Id) => [...all, "claim-status", id ?? ""],
  myResult: (id: Id) => [...all, "result", id ?? ""],
  publicResults: (id: Id, query: CursorQuery) => [...all, "public-results", id ?? "", query],
  publicGroupedResults: (id: Id) => [...all, "public-results-grouped", id ?? ""],
};

/** The options of a query that runs only with a campaign id. */
const byCampaign = <Data>(id: Id, read: (campaignId: string) => Promise<Data>) => ({
  queryFn: () => read(id ?? ""),
  enabled: !!id,
});

export const myStateQuery = queryOptions({
  queryKey: exclusiveDaverizuzKeys.myState(),
  queryFn: service.getMyExclusiveDaverizuzState,
  staleTime: 120_000,
});

/** Polls only for the screen in front, because the tabs that show the draw stay mounted beneath it. */
export function useMyExclusiveDaverizuzState() {
  const isCovered = useIsCovered();
  return useQuery({
    ...myStateQuery,
    refetchInterval: ({ state }) => !isCovered && statePollInterval(state.data),
  });
}

export function useMyExclusiveDaverizuzStateForCampaign(id: Id) {
  const isCovered = useIsCovered();
  return useQuery({
    queryKey: exclusiveDaverizuzKeys.myStateForCampaign(id),
    ...byCampaign(id, service.getMyExclusiveDaverizuzStateForCampaign),
    staleTime: 120_000,
    refetchInterval: ({ state }) => !isCovered && endPollInterval(state.data?.campaign),
  });
}

export const useExclusiveDaverizuzPublicResults = (id: Id, query: CursorQuery = {}) =>
  useQuery({
    queryKey: exclusiveDaverizuzKeys.publicResults(id, query),
    ...byCampaign(id, (known) => service.listExclusiveDaverizuzPublicResults(known, query)),
    staleTime: 60_000,
  });

export const useExclusiveDaverizuzPublicGroupedResults = (id: Id) =>
  useQuery({
    queryKey: exclusiveDaverizuzKeys.publicGroupedResults(id),
    ...byCampaign(id, service.listExclusiveDaverizuzPublicGroupedResults),
    staleTime: 60_000,
    refetchInterval: untilWinners,
  });

export const usePublicExclusiveDaverizuzCampaign = (id: Id) =>
  useQuery({
    queryKey: exclusiveDaverizuzKeys.campaign(id),
    ...byCampaign(id, service.getPublicExclusiveDaverizuzCampaign),
    staleTime: 300_000,
  });

export const useMyExclusiveDaverizuzClaimStatus = (id: Id) =>
  useQuery({
    queryKey: exclusiveDaverizuzKeys.myClaimStatus(id),
    queryFn: ({ signal }) =>
      readStanding(signal, () => service.getMyExclusiveDaverizuzClaimStatus(id ?? "")),
    enabled: !!id,
    // Whoever comes back and had no standing yet gets it at once.
    staleTime: ({ state }) => (state.data ? 120_000 : 0),
  });

export const useMyExclusiveDaverizuzResult = (id: Id) =>
  useQuery({
    queryKey: exclusiveDaverizuzKeys.myResult(id),
    ...byCampaign(id, service.getMyExclusiveDaverizuzResult),
    staleTime: 120_000,
  });

/** What a status becomes when the user swipes. */
const revealed: { [Status in ExclusiveClaimStatus]?: ExclusiveClaimStatus } = {
  CAN_CLAIM: "ALREADY_CLAIMED",
  NOT_WINNER: "NOT_WINNER_DRAWN",
};

export function useClaimExclusiveDaverizuzReward() {
  const client = useQueryClient();
  const refreshBalances = useRefreshOwnBalances();
  return useMutation({
    mutationFn: (campaignId: string) =>
      sendOnce({
        send: () => service.claimExclusiveDaverizuzReward(campaignId),
        async check() {
          const reply = await service.getMyExclusiveDaverizuzClaimStatus(campaignId);
          return isRevealed(reply?.claimStatus) ? reply : null;
        },
        // The backend refuses a second claim, also when the reply to the first one was lost.
        checkAfterRefusal: true,
      }),
    retry: false,
    onSuccess(_reply, campaignId) {
      keepChange<{ claimStatus: ExclusiveClaimStatus } | null>(
        client,
        exclusiveDaverizuzKeys.myClaimStatus(campaignId),
        (read) => read && { ...read, claimStatus: revealed[read.claimStatus] ?? read.claimStatus },
      );
      const reward = client.getQueryData(myStateQuery.queryKey)?.state?.reward;
      // A state from before the draw would tell the winner of a loss.
      keepChange<MyExclusiveDraw>(client, myStateQuery.queryKey, (read) =>
        reward && read?.state?.campaignId === campaignId
          ? { ...read, state: { ...read.state, reward } }
          : read,
      );
      refreshBalances();
    },
    // After a refusal too, which may say that the claims have closed.
    onSettled: () => void client.invalidateQueries({ queryKey: exclusiveDaverizuzKeys.all }),
  });
}

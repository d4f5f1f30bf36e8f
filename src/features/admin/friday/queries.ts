import { useMutation, useQuery, useQueryClient, type QueryKey } from "@tanstack/react-query";
import { pollWhileFailing } from "@/core/queryClient";
import { fridayDrawKeys } from "@/features/fridaydraw/queries";
import { retryTwice } from "../kit/retry";
import type { FridayDrawCampaignUpdateRequest } from "./records";
import { fridayDrawAdminService as service } from "./service";

const all = ["fridayDrawAdmin"];

export const fridayDrawAdminKeys = {
  all,
  campaigns: () => [...all, "campaigns"],
  seriesCampaigns: (orgType: string) => [...all, "seriesCampaigns", orgType],
  campaign: (campaignId: string) => [...all, "campaign", campaignId],
  displaySeries: () => [...all, "displaySeries"],
};

const keys = fridayDrawAdminKeys;

export const useAdminCampaigns = () =>
  useQuery({
    queryKey: keys.campaigns(),
    queryFn: () => service.listCampaigns(),
    staleTime: 30_000,
  });

export const useAdminSeriesCampaigns = (orgType: string) =>
  useQuery({
    queryKey: keys.seriesCampaigns(orgType),
    queryFn: () => service.listCampaigns({ orgType }),
    staleTime: 300_000,
    enabled: !!orgType,
  });

export const useAdminCampaign = (id = "") =>
  useQuery({
    queryKey: keys.campaign(id),
    queryFn: () => service.getCampaign(id),
    staleTime: 30_000,
    enabled: !!id,
  });

export const useDisplaySeries = () =>
  useQuery({
    queryKey: keys.displaySeries(),
    queryFn: service.getDisplaySeries,
    staleTime: 300_000,
    refetchInterval: pollWhileFailing,
  });

/** The keys go stale after a failure too, because the command may have landed all the same. */
function useCommand<Input, Reply>(
  send: (input: Input) => Promise<Reply>,
  staleKeys: (input: Input) => QueryKey[],
  retry: typeof retryTwice | false = retryTwice,
) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (input: Input) => send(input),
    retry,
    onSettled(_reply, _error, input) {
      for (const queryKey of staleKeys(input)) void client.invalidateQueries({ queryKey });
    },
  });
}

/** The users' key for the list is a prefix of their key for each campaign. */
const lists = () => [keys.campaigns(), fridayDrawKeys.campaigns()];
const listsAndCampaign = (id: string) => [...lists(), keys.campaign(id)];

export const useCreateCampaign = () => useCommand(service.createCampaign, lists, false);
export const useActivateCampaign = () => useCommand(service.activateCampaign, listsAndCampaign);
export const useTerminateCampaign = () => useCommand(service.terminateCampaign, listsAndCampaign);
export const useDeleteCampaign = () => useCommand(service.deleteCampaign, lists);

export const useSetDisplaySeries = () =>
  useCommand(service.setDisplaySeries, () => [keys.displaySeries(), fridayDrawKeys.all]);

export function useUpdateCampaign() {
  const client = useQueryClient();
  return useCommand(
    async ({
      campaignId,
      request,
    }: {
      campaignId: string;
      request: FridayDrawCampaignUpdateRequest;
    }) => {
      const saved = await service.updateCampaign(campaignId, request);
      // A read that began before the save would bring the old record back.
      await client.cancelQueries({ queryKey: keys.campaign(campaignId) });
      return client.setQueryData<typeof saved>(keys.campaign(campaignId), saved) ?? saved;
    },
    ({ campaignId }) => [keys.campaigns(), fridayDrawKeys.campaign(campaignId)],
  );
}

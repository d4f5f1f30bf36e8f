import { useQuery, useQueryClient } from "@tanstack/react-query";
import { sendOnce } from "@/core/api/sendOnce";
import { keepChange } from "@/core/readAfterChanges";
import type {
  ExclusiveCampaign,
  ExclusiveCampaignStatus,
} from "@/features/ambassador/exclusive/model";
import { unlessDone } from "../kit/retry";
import { useCommand } from "../kit/useCommand";
import { withPayload } from "./payload";
import type { ExclusiveCampaignPayload } from "./records";
import * as service from "./service";
import type { PageQuery } from "./service";

const all = ["exclusive-daverizuz-admin"];

export const exclusiveDaverizuzAdminKeys = {
  all,
  campaigns: (query: PageQuery) => [...all, "campaigns", query],
  campaign: (id: string) => [...all, "campaigns", id],
  participants: (id: string, query: PageQuery) => [...all, "campaigns", id, "participants", query],
  results: (id: string, query: PageQuery) => [...all, "campaigns", id, "results", query],
};

const keys = exclusiveDaverizuzAdminKeys;

export const useAdminDaverizuzCampaigns = (query: PageQuery) =>
  useQuery({
    queryKey: keys.campaigns(query),
    queryFn: () => service.listExclusiveDaverizuzCampaigns(query),
    staleTime: 30_000,
  });

export const useAdminDaverizuzCampaign = (id = "") =>
  useQuery({
    queryKey: keys.campaign(id),
    queryFn: () => service.getExclusiveDaverizuzCampaign(id),
    staleTime: 30_000,
    enabled: !!id,
  });

export const useAdminDaverizuzParticipants = (id: string, query: PageQuery) =>
  useQuery({
    queryKey: keys.participants(id, query),
    queryFn: () => service.listExclusiveDaverizuzParticipants(id, query),
    enabled: !!id,
  });

export const useAdminDaverizuzResults = (id: string, query: PageQuery) =>
  useQuery({
    queryKey: keys.results(id, query),
    queryFn: () => service.listExclusiveDaverizuzResults(id, query),
    enabled: !!id,
  });

export const useCreateDaverizuzCampaign = () =>
  useCommand(all, service.createExclusiveDaverizuzCampaign, false);

/** What was drawn, or "started" if the reply was lost and only the status tells of the draw. */
const draw = (id: string) =>
  sendOnce<Awaited<ReturnType<typeof service.drawExclusiveDaverizuzCampaign>> | "started">({
    send: () => service.drawExclusiveDaverizuzCampaign(id),
    async check() {
      const status = (await service.getExclusiveDaverizuzCampaign(id))?.status;
      return status === "DRAWING" || status === "DRAWN" ? "started" : null;
    },
  });
export const useDrawDaverizuzCampaign = () => useCommand(all, draw, false);

interface Update {
  campaignId: string;
  payload: ExclusiveCampaignPayload;
}

export function useUpdateDaverizuzCampaign() {
  const client = useQueryClient();
  return useCommand(all, async ({ campaignId, payload }: Update) => {
    const reply = await service.updateExclusiveDaverizuzCampaign(campaignId, payload);
    keepChange<ExclusiveCampaign | null>(
      client,
      keys.campaign(campaignId),
      (read) => read && withPayload(read, payload),
    );
    return reply;
  });
}

const hasStatus = (status: ExclusiveCampaignStatus) => async (id: string) =>
  (await service.getExclusiveDaverizuzCampaign(id))?.status === status;
const isGone = async (id: string) => !(await service.getExclusiveDaverizuzCampaign(id));

export const useActivateDaverizuzCampaign = () =>
  useCommand(all, unlessDone(service.activateExclusiveDaverizuzCampaign, hasStatus("ACTIVE")));
export const useTerminateDaverizuzCampaign = () =>
  useCommand(all, unlessDone(service.terminateExclusiveDaverizuzCampaign, hasStatus("TERMINATED")));
export const useDeleteDaverizuzCampaign = () =>
  useCommand(all, unlessDone(service.deleteExclusiveDaverizuzCampaign, isGone));

export const useVerifyAdminDaverizuzVevozavoCardActivate = () =>
  useCommand(all, service.verifyAdminExclusiveDaverizuzVevozavoCardActivate);
export const useVerifyAdminDaverizuzVevozavoFirstSpend = () =>
  useCommand(all, service.verifyAdminExclusiveDaverizuzVevozavoFirstSpend);

import { useQuery, useQueryClient, type QueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { keepChange } from "@/core/readAfterChanges";
import { useActivities } from "@/core/tasks/campaignQueries";
import { useMutation } from "@/core/useMutation";
import { fallbackConfig, selectRushGameConfig, type RushGameConfig } from "./config";
import { withOpened, type RushGameProgress } from "./progress";
import { fetchProgress, fetchStageStatus, openVault } from "./service";

export const rushGameKeys = {
  all: ["rushGame"] as const,
  allStages: () => [...rushGameKeys.all, "allStages"] as const,
  progress: ({ milestones }: RushGameConfig) => [...rushGameKeys.allStages(), milestones] as const,
  stageStatus: (campaignId: string) => [...rushGameKeys.all, "stage", campaignId] as const,
};

const staleTime = 30_000;

export const useRushGameConfig = () => useActivities("APP", true, { select: selectRushGameConfig });

export function useRushGameProgress() {
  const { data, isLoading } = useRushGameConfig();
  const config = data ?? fallbackConfig;
  return useQuery({
    queryKey: rushGameKeys.progress(config),
    queryFn: () => fetchProgress(config),
    // The fallback can share its key with the real ladder, whose stages must show once they arrive.
    select: useCallback((progress: RushGameProgress) => ({ ...progress, config }), [config]),
    enabled: !isLoading,
    staleTime,
    gcTime: 300_000,
  });
}

export const useRushGameStageStatus = (campaignId: string) =>
  useQuery({
    queryKey: rushGameKeys.stageStatus(campaignId),
    queryFn: () => fetchStageStatus(campaignId),
    enabled: campaignId !== "",
    staleTime,
  });

export function useCanUnlockRushStage(stageIndex: number) {
  const { data } = useRushGameProgress();
  const stage = data?.stageStatuses[stageIndex];
  return !!stage?.isUnlocked && !stage.isCompleted && stageIndex === data?.currentStageIndex;
}

interface StageToOpen {
  config: RushGameConfig;
  campaignId: string;
  stageIndex: number;
}

export function useOpenVault() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: ({ campaignId, stageIndex }: StageToOpen) => openVault(campaignId, stageIndex),
    retry: false,
    onSuccess: (_reply, { config, campaignId }) =>
      keepChange<RushGameProgress>(
        client,
        rushGameKeys.progress(config),
        (read) => read && withOpened(read, campaignId),
      ),
  });
}

export const invalidateRushGameQueries = (client: QueryClient) =>
  client.invalidateQueries({ queryKey: rushGameKeys.all });

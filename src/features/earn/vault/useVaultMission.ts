import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useMemo, useState } from "react";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { TASK_EVENTS } from "@/core/events";
import { logger } from "@/core/logger";
import { pointsKeys } from "@/core/points";
import { joinReads, type Read } from "@/core/reads";
import { taskManager } from "@/core/tasks/taskManager";
import type { Drawing } from "../illustrations/shapes";
import { getStageImage } from "../illustrations/vaults";
import type { RushGameStage } from "./config";
import type { RushGameProgress, RushStageStatus } from "./progress";
import {
  invalidateRushGameQueries,
  useOpenVault,
  useRushGameConfig,
  useRushGameProgress,
} from "./queries";

const log = logger.child({ hook: "useVaultMission" });

/** A stage as the screens show it. */
export interface VaultMissionStage
  extends
    Omit<RushGameStage, "media" | "order">,
    Omit<RushStageStatus, "completedCount" | "targetCount"> {
  image: Drawing;
  canUnlock: boolean;
}

export interface VaultUnlockResult {
  success: boolean;
  message: string;
  /** The vault may have been opened, although nothing has confirmed it. */
  isUnconfirmed?: boolean;
}

const stagesOf = ({ stageStatuses, config }: RushGameProgress): VaultMissionStage[] =>
  stageStatuses.flatMap((status) => {
    const { stageIndex, isUnlocked, isCompleted, progress } = status;
    const stage = config.stages[stageIndex];
    if (!stage) {
      log.error("Missing config for stage", { stageIndex });
      return [];
    }
    const canUnlock = isUnlocked && !isCompleted && progress >= 100;
    return [{ ...stage, ...status, image: getStageImage(stageIndex), canUnlock }];
  });

/** The user's vaults, and the way to open the current one. */
export function useVaultMission() {
  const client = useQueryClient();
  const { logUserAction } = useAnalytics();
  const config = useRushGameConfig();
  const progress = useRushGameProgress();
  const { mutateAsync: openVault } = useOpenVault();
  const { data } = progress;
  const [unlocking, setUnlocking] = useState(false);

  const allStages = useMemo(() => (data ? stagesOf(data) : []), [data]);
  const { currentStageIndex = 0, totalProgress = 0, completedCount = 0 } = data ?? {};
  const currentStage = allStages[currentStageIndex] ?? null;
  const reads = joinReads({ config, progress });
  const stageRead: Read<VaultMissionStage | null> = {
    ...reads,
    data: reads.data && currentStage,
  };

  useEffect(() => {
    const refresh = () => void invalidateRushGameQueries(client);
    taskManager.eventEmitter.on(TASK_EVENTS.TaskCompleted, refresh);
    return () => taskManager.eventEmitter.off(TASK_EVENTS.TaskCompleted, refresh);
  }, [client]);

  async function unlockVault(): Promise<VaultUnlockResult> {
    if (!data || !currentStage?.canUnlock) {
      return { success: false, message: "Cannot unlock vault at this time" };
    }
    const { campaignId, stageIndex, reward } = currentStage;
    setUnlocking(true);
    logUserAction("vault_unlock_started", {
      stageId: campaignId,
      stageIndex,
      reward: reward.points,
    });
    try {
      await openVault({ config: data.config, campaignId, stageIndex });
      void client.invalidateQueries({ queryKey: pointsKeys.all });
      await invalidateRushGameQueries(client);
      logUserAction("vault_unlock_success", { stageIndex, reward: reward.points, totalProgress });
      const message =
        currentStage === allStages.at(-1)
          ? "Congratulations! You have completed all vault stages!"
          : `Vault unlocked! You got $${reward.usd}!`;
      return { success: true, message };
    } catch (failure) {
      log.error("Error unlocking vault:", failure);
      const isUnconfirmed = failure instanceof UnconfirmedRequest;
      return { success: false, message: "An error occurred while unlocking vault", isUnconfirmed };
    } finally {
      setUnlocking(false);
    }
  }

  return {
    /** Null when the backend offers no vaults. */
    stageRead,
    currentStage,
    allStages,
    totalProgress,
    currentStageIndex,
    completedCount,
    /** Whether the user's progress is loading for the first time. */
    loading: progress.isLoading,
    error: progress.error?.message ?? null,
    allStagesCompleted: allStages.length > 0 && allStages.every((stage) => stage.isCompleted),
    refreshVault: async () => {
      await progress.refetch();
    },
    unlockVault,
    unlocking,
  };
}

export type VaultMission = ReturnType<typeof useVaultMission>;

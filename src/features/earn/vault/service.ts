import { fetchClient } from "@/core/api/client";
import { sendOnce } from "@/core/api/sendOnce";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/session/tokenManager";
import { taskManager } from "@/core/tasks/taskManager";
import { taskStatusManager } from "@/core/tasks/taskStatus";
import { REFERRAL_CAMPAIGN_ID } from "../campaigns";
import type { RushGameConfig } from "./config";
import { computeProgress } from "./progress";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /v1/points/campaigns/complete-test": {
      body: { campaignId: string; metadata: { source: string; timestamp: string } };
    };
  }
}

const log = logger.child({ service: "RushGame" });

/** The status manager answers a failed read with null, which must not pass for "nothing done yet". */
async function readStatus(campaignId: string, force: boolean) {
  const status = await taskStatusManager.getCampaignStatus(campaignId, force);
  if (!status && signedInUserId()) throw new Error("Failed to fetch campaign status");
  return status;
}

export async function fetchProgress(config: RushGameConfig) {
  try {
    const [parent, { statuses, errors }] = await Promise.all([
      readStatus(config.parentTask.campaignId, true),
      taskStatusManager.batchGetCampaignStatuses(config.stageCampaignIds, true),
    ]);
    if (errors.size > 0) throw new Error("Failed to fetch stage statuses");

    const count = parent?.hasCompletedCount ?? 0;
    const progress = computeProgress(config, count, (id) => statuses.get(id)?.completed ?? false);
    const { currentStageIndex, currentStageProgress, unlockedStages } = progress;
    log.info("Rush game progress calculated", {
      count,
      currentStageIndex,
      currentStageProgress,
      unlockedStages,
    });
    return progress;
  } catch (error) {
    log.error("Failed to fetch rush game progress", { error });
    throw error;
  }
}

export async function fetchStageStatus(campaignId: string) {
  try {
    const status = await readStatus(campaignId, false);
    return {
      isCompleted: status?.completed ?? false,
      canComplete: status?.canComplete ?? false,
      // The backend doesn't report when a campaign was completed.
      completedAt: undefined,
    };
  } catch (error) {
    log.error("Failed to fetch stage status", { error, campaignId });
    throw error;
  }
}

/** Completes a stage's campaign, or throws. After a lost reply, the stage's status decides. */
export const openVault = (campaignId: string, stageIndex: number) =>
  sendOnce({
    async send() {
      const metadata = { source: "vault_unlock", stageIndex };
      if (await taskManager.completeCampaignById(campaignId, metadata)) return true;
      throw new Error("Failed to unlock vault");
    },
    check: async () => (await readStatus(campaignId, true))?.completed || null,
  });

/** Has the backend count one more qualified referral. Only preview backends offer this. */
export const completeTestInvite = () =>
  fetchClient.POST("/v1/points/campaigns/complete-test", {
    body: {
      campaignId: REFERRAL_CAMPAIGN_ID,
      metadata: { source: "vault_test_button", timestamp: new Date().toISOString() },
    },
  });

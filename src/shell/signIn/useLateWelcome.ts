import { useEffect } from "react";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/session/tokenManager";
import { campaignService } from "@/core/tasks/campaigns";
import { taskManager } from "@/core/tasks/taskManager";
import { taskStatusManager } from "@/core/tasks/taskStatus";
import { useAdvance } from "@/ui/useAdvance";
import { getPostSignupInviteDestination } from "./inviteDestination";
import { dueTo, noteReceived } from "./newcomer";

const log = logger.child({ hook: "useLateWelcome" });

/** Completes the task that the sign-up should have completed. Tells whether it is completed now. */
async function awardPoints(userId: string) {
  for (const { id } of await campaignService.getCampaignsByType("DOWNLOAD_MOBILE_APP")) {
    const status = await taskStatusManager.getCampaignStatus(id, true);
    if (!status || userId !== signedInUserId()) return false;
    const isOpen = status.canComplete && status.hasCompletedCount === 0;
    if (isOpen && !(await taskManager.completeCampaignById(id))) return false;
  }
  return true;
}

/** Gives a newcomer on the home screen what they are still due from their sign-up. */
export function useLateWelcome() {
  const advance = useAdvance();
  useEffect(() => {
    async function openInvitation(userId: string) {
      const destination = await getPostSignupInviteDestination();
      // Whoever has gone on isn't interrupted. The next start tries again.
      return !destination || (userId === signedInUserId() && advance(destination));
    }

    async function welcome(userId: string) {
      const steps = { invitation: openInvitation, points: awardPoints };
      for (const due of await dueTo(userId)) {
        try {
          if (await steps[due](userId)) await noteReceived(userId, due);
        } catch (error) {
          log.warn("A newcomer isn't given everything yet", { due, error });
        }
      }
    }

    const userId = signedInUserId();
    if (userId) void welcome(userId);
  }, [advance]);
}

import { useState } from "react";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { failureStatus, rawMessageOf } from "@/core/api/errors";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { REFERRAL_CAMPAIGN_ID, useSendCampaignReminder } from "../campaigns";
import type { FriendEntry } from "./model";

const screens = {
  invite: { eventPrefix: "", texts: "inviteFriendsScreen" },
  vault: { eventPrefix: "vault_", texts: "vaultMission" },
} as const;

/** Asks friends to help with the user's vault, and remembers whom while the screen is mounted. */
export function useNudges(screen: keyof typeof screens) {
  const { eventPrefix, texts } = screens[screen];
  const { t } = useTranslation();
  const { logUserAction } = useAnalytics();
  const reminder = useSendCampaignReminder();
  const [nudgingId, setNudgingId] = useState<string>();
  const [nudgedIds, setNudgedIds] = useState<string[]>([]);
  const failedText = t(
    screen === "vault" ? "vaultMission.nudgeFailed" : "inviteFriendsScreen.nudgeFailedError",
  );

  async function onNudge({ id, name }: FriendEntry) {
    const friend = { friend_id: id, friend_name: name };
    const campaign = { campaign_id: REFERRAL_CAMPAIGN_ID };
    const markNudged = (message: "nudgeSentMessage" | "nudgeRemindedMessage") => {
      setNudgedIds((ids) => [...ids, id]);
      toast.success(t(`${texts}.nudgeSentTitle`), t(`${texts}.${message}`, { friendName: name }));
    };
    const logFailure = (failure: unknown) =>
      logUserAction(`${eventPrefix}nudge_sent_with_error`, {
        friend_id: id,
        error: rawMessageOf(failure, failedText),
        ...campaign,
        ...(screen === "vault" && { status_code: failureStatus(failure) }),
      });

    logUserAction(`${eventPrefix}nudge_button_pressed`, friend);
    setNudgingId(id);
    try {
      const reply = await reminder.mutateAsync({ contactId: id, campaignId: REFERRAL_CAMPAIGN_ID });
      markNudged(reply?.success ? "nudgeSentMessage" : "nudgeRemindedMessage");
      if (!reply?.success) logFailure(reply);
      else logUserAction(`${eventPrefix}nudge_sent_success`, { ...friend, ...campaign });
    } catch (error) {
      // A refusal, such as for a second reminder in a day, leaves the user nothing to try again.
      const status = failureStatus(error) ?? 0;
      if (status >= 400 && status < 500) markNudged("nudgeRemindedMessage");
      else toast.error(failedText);
      logFailure(error);
    } finally {
      setNudgingId(undefined);
    }
  }

  /** The props of a friend's `FriendNudgeItem`. */
  return (friend: FriendEntry) => ({
    friend,
    isNudged: nudgedIds.includes(friend.id),
    isNudging: nudgingId === friend.id,
    onNudge,
  });
}

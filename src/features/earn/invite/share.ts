import { analyticsService } from "@/core/analytics/analyticsService";
import { logger } from "@/core/logger";
import { canOpenUrl, openUrl } from "@/device/browser";
import { canShare } from "@/device/share";
import { systemAlert } from "@/device/systemAlert";
import { i18n } from "@/i18n/i18n";
import { shareOrCopy } from "@/ui/shareOrCopy";
import {
  formatShareLink,
  invitationText,
  inviteLink,
  networkLinks,
  referralShareLink,
  SIGN_UP_POINTS,
  smsLink,
  VAULT_INVITE_POINTS,
  type Network,
} from "./links";

const log = logger.child({ service: "InvitationShare" });

const logShared = (platform: string, code: string) =>
  analyticsService.logUserAction("referral_shared", { platform, code });

function reportFailedShare(error: unknown) {
  log.warn("Native share error:", error);
  systemAlert("Error", "Failed to share");
}

/** Opens the system's share sheet with the referral link, which opens the website and not the app. */
export async function shareReferralLink(code: string) {
  const message = `${invitationText(code, SIGN_UP_POINTS)}\n\n${formatShareLink(code, false)}`;
  try {
    if (await shareOrCopy(message)) logShared("native_share", code);
  } catch (error) {
    reportFailedShare(error);
  }
}

/** Opens the system's share sheet with the link to the website. */
export async function shareInvitation(code: string, points: number) {
  try {
    const isAvailable = await canShare();
    const shared = await shareOrCopy(
      `${invitationText(code, points)}\n\n${referralShareLink(code)}`,
    );
    if (!isAvailable) logShared("native_share_fallback", code);
    else if (shared) logShared("native_share", code);
  } catch (error) {
    reportFailedShare(error);
  }
}

/** Opens a network's page for a new post, and falls back to the system's share sheet. */
export async function shareOnNetwork(network: Network, code: string, points: number) {
  const url = networkLinks[network](invitationText(code, points), referralShareLink(code));
  try {
    if (await canOpenUrl(url)) {
      await openUrl(url);
      return logShared(network, code);
    }
  } catch (error) {
    log.warn("Failed to open the share link", { network, error });
  }
  await shareInvitation(code, points);
}

export async function inviteBySms(phoneNumber: string, code: string) {
  const text = i18n.t("inviteFriendsScreen.smsMessage", {
    points: VAULT_INVITE_POINTS,
    code,
    link: inviteLink(code),
  });
  const url = smsLink(phoneNumber, text);
  try {
    if (!(await canOpenUrl(url))) return;
    await openUrl(url);
    logShared("sms", code);
  } catch {
    // The error isn't logged, because its message quotes the link with the contact's number.
    systemAlert(
      i18n.t("inviteFriendsScreen.errorTitle"),
      i18n.t("inviteFriendsScreen.smsFailedError"),
    );
  }
}

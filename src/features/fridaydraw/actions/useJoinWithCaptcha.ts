import { useTranslation } from "@/i18n/i18n";
import { isCaptchErr } from "@/shell/captcha/captcha";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useJoinCampaign } from "./mutations";
import { useActionCaptcha } from "./useActionCaptcha";

/** Returns a function that joins a campaign and tells whether it worked. A failure shows a toast. */
export function useJoinWithCaptcha() {
  const { t } = useTranslation("fridayDraw.detail");
  const verifyCaptcha = useActionCaptcha();
  const { mutateAsync: join } = useJoinCampaign();

  return async (campaignId: string) => {
    try {
      const captchaToken = await verifyCaptcha();
      await join({ campaignId, captchaToken });
      return true;
    } catch (error) {
      console.error("Failed to join:", error);
      if (!isCaptchErr(error)) toastFailure(error, t("joinFailed"), t("joinFailedMessage"));
      return false;
    }
  };
}

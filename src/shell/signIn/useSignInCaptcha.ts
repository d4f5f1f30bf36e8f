import { useState } from "react";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import type { CaptchErr } from "../captcha/captcha";
import { useCaptcha } from "../captcha/useCaptcha";

const log = logger.child({ hook: "useSignInCaptcha" });

/** Runs the captcha before a code is mailed. If it gives no token, the user can simply press again. */
export function useSignInCaptcha() {
  const { t } = useTranslation("auth");
  const { verifyCaptcha } = useCaptcha({ scene: "registration" });
  const [isVerifying, setIsVerifying] = useState(false);

  const getCaptchaToken = async (): Promise<string | undefined> => {
    setIsVerifying(true);
    try {
      return await verifyCaptcha();
    } catch (error) {
      log.warn("Captcha verification failed", error);
      // It fails in silence where its host can't be reached.
      if ((error as CaptchErr).message === "verification_error") {
        toast.systemError(t("noConnection"), "top");
      }
      return undefined;
    } finally {
      setIsVerifying(false);
    }
  };
  return { getCaptchaToken, isVerifying };
}

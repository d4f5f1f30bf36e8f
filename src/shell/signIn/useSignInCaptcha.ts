import { useState } from "react";
import { fetchClient } from "@/core/api/client";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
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
      // The captcha fails silently when offline, so a health check tells the user why.
      void fetchClient.GET("/health").catch(() => toast.systemError(t("noConnection"), "top"));
      return undefined;
    } finally {
      setIsVerifying(false);
    }
  };
  return { getCaptchaToken, isVerifying };
}

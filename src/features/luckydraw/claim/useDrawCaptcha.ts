import { logger } from "@/core/logger";
import { i18n } from "@/i18n/i18n";
import { useCaptcha } from "@/shell/captcha/useCaptcha";
import { toast } from "@/ui/toast/toast";

/** Tells the user of a failed captcha itself, so callers have nothing to add to an `isCaptchErr`. */
export const useDrawCaptcha = (
  scene: "lucky_draw_join" | "lucky_draw_claim" | "friday_draw_action",
) =>
  useCaptcha({
    scene,
    onError(error) {
      logger.error("Captcha verification failed", { scene, error });
      toast.error(i18n.t("luckyDraw.captchaFailed"), i18n.t("luckyDraw.captchaFailedMessage"));
    },
  });

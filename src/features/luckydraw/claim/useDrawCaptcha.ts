import { logger } from "@/core/logger";
import { useCaptcha } from "@/shell/captcha/useCaptcha";
import { toast } from "@/ui/toast/toast";

export const useDrawCaptcha = (scene: "lucky_draw_join" | "lucky_draw_claim") =>
  useCaptcha({
    scene,
    onError(error) {
      logger.error("Captcha verification failed", { scene, error });
      toast.error("Verification failed", "Please try again");
    },
  });

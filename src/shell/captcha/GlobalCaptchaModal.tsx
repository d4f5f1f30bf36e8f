import { useAtomValue, useSetAtom } from "jotai";
import { logger } from "@/core/logger";
import { answerCaptchaAtom, captchaAtom, createCaptchErr } from "./captcha";
import { HCaptchaModal } from "./HCaptchaModal";

/** Serves every request for a captcha token, one at a time. */
export function GlobalCaptchaModal() {
  const { isOpen, scene, size } = useAtomValue(captchaAtom);
  const answer = useSetAtom(answerCaptchaAtom);
  return (
    <HCaptchaModal
      visible={isOpen}
      size={size}
      onVerify={(token) => {
        logger.info("Captcha verified", { scene });
        answer(token);
      }}
      onError={(code) => {
        logger.warn("Captcha failed", { scene, code });
        answer(createCaptchErr(code));
      }}
      onCancel={() => answer(createCaptchErr("User cancelled"))}
    />
  );
}

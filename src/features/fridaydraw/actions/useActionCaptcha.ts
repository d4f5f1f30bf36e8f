import { useDrawCaptcha } from "@/features/luckydraw/claim/useDrawCaptcha";

/** Returns the function that gets a captcha token for a join, a help, a post or a claim. */
export const useActionCaptcha = () => useDrawCaptcha("friday_draw_action").verifyCaptcha;

import { useCaptcha } from "@/shell/captcha/useCaptcha";

/** Returns the function that gets a captcha token for a join, a help, a post or a claim. */
export const useActionCaptcha = () => useCaptcha({ scene: "friday_draw_action" }).verifyCaptcha;

import { atom } from "jotai";
import { onUserGone } from "@/core/session/userState";
import { store } from "@/core/store";

/** Names the caller in the logs. */
export type CaptchaScene =
  | "registration"
  | "lucky_draw_join"
  | "lucky_draw_claim"
  | "friday_draw_action"
  | "sensitive_action";

export type CaptchaSize = "invisible" | "normal" | "compact";

const messages = ["User cancelled", "verification_error", "challenge_expired"] as const;
type CaptchErrMessage = (typeof messages)[number];

export interface CaptchErr extends Error {
  name: "CaptchErr";
  isCaptchErr: true;
  message: CaptchErrMessage;
}

export const createCaptchErr = (message: CaptchErrMessage) =>
  Object.assign(new Error(message), { name: "CaptchErr", isCaptchErr: true }) as CaptchErr;

/**
 * Whether an action failed at the captcha. The user has seen that already and needs no error
 * message.
 */
export function isCaptchErr(failure: unknown): boolean {
  if (failure instanceof Error && (failure as Partial<CaptchErr>).isCaptchErr) return true;
  const message = failure instanceof Error ? failure.message : failure;
  return messages.some((own) => own === message);
}

interface CaptchaRequest {
  scene: CaptchaScene;
  size: CaptchaSize;
  resolve: (token: string) => void;
  reject: (error: CaptchErr) => void;
}

type CaptchaRecord = Omit<CaptchaRequest, "resolve" | "reject"> &
  Partial<CaptchaRequest> & { isOpen: boolean };

const idle: CaptchaRecord = { isOpen: false, scene: "registration", size: "invisible" };

/** The request that the one captcha modal is serving. */
export const captchaAtom = atom(idle);

// It would cover the sign-in, and nobody is left to be told that it was closed. The next user may already be at a
// captcha of their own.
onUserGone(() => {
  if (store.get(captchaAtom).scene !== "registration") store.set(captchaAtom, idle);
});

export const closeCaptchaAtom = atom(null, (get, set) => {
  const { reject } = get(captchaAtom);
  set(captchaAtom, idle);
  reject?.(createCaptchErr("User cancelled"));
});

/** Opens the captcha. An earlier request that is still open is cancelled. */
export const openCaptchaAtom = atom(null, (_get, set, request: CaptchaRequest) => {
  set(closeCaptchaAtom);
  set(captchaAtom, { ...request, isOpen: true });
});

/** Settles the open request. */
export const answerCaptchaAtom = atom(null, (get, set, answer: string | CaptchErr) => {
  const { resolve, reject } = get(captchaAtom);
  set(captchaAtom, idle);
  if (typeof answer === "string") resolve?.(answer);
  else reject?.(answer);
});

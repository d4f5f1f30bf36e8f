import { useSetAtom } from "jotai";
import { useCallback, useState } from "react";
import { CAPTCHA_ENABLED } from "@/core/constants";
import { openCaptchaAtom, type CaptchaScene, type CaptchaSize, type CaptchErr } from "./captcha";

interface CaptchaOptions {
  scene: CaptchaScene;
  size?: CaptchaSize | undefined;
  onSuccess?: ((token: string) => void) | undefined;
  onError?: ((message: string) => void) | undefined;
}

/** Gets the hCaptcha token for a call that the backend protects against bots. */
export function useCaptcha({ scene, size = "invisible", onSuccess, onError }: CaptchaOptions) {
  const open = useSetAtom(openCaptchaAtom);
  const [isVerifying, setIsVerifying] = useState(false);
  const [token, setToken] = useState<string>();

  /** Rejects with a `CaptchErr`. */
  const verifyCaptcha = async (): Promise<string> => {
    if (!CAPTCHA_ENABLED) return "captcha_disabled";
    setIsVerifying(true);
    const request = new Promise<string>((resolve, reject) =>
      open({ scene, size, resolve, reject }),
    );
    const received = await request
      .finally(() => setIsVerifying(false))
      .catch((error: CaptchErr) => {
        onError?.(error.message);
        throw error;
      });
    setToken(received);
    onSuccess?.(received);
    return received;
  };

  const reset = useCallback(() => {
    setToken(undefined);
    setIsVerifying(false);
  }, []);

  return { verifyCaptcha, isVerifying, token, reset };
}

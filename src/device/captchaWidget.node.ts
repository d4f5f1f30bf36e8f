import { useEffect } from "react";
import type { CaptchaWidgetProps } from "./captchaWidget";

/** Fetches a token directly, as the hCaptcha widget does when it shows no challenge. */
export function CaptchaWidget({ visible, siteKey, scriptUrl, onMessage }: CaptchaWidgetProps) {
  useEffect(() => {
    if (!visible) return;
    fetch(scriptUrl.replace("api.js", "check"), {
      method: "POST",
      headers: { "content-type": "application/json" },
      body: JSON.stringify({ sitekey: siteKey }),
    })
      .then((reply) => reply.json() as Promise<{ token?: string }>)
      .then(
        ({ token }) => onMessage(token ?? "error"),
        () => onMessage("error"),
      );
    // eslint-disable-next-line react-hooks/exhaustive-deps -- one request each time it is shown
  }, [visible]);
  return null;
}

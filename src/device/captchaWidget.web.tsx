import { useEffect, useRef } from "react";
import type { CaptchaWidgetProps } from "./captchaWidget";

interface HCaptcha {
  render(container: HTMLElement, settings: Record<string, unknown>): unknown;
  execute(widget: unknown): void;
  remove(widget: unknown): void;
}

const TIMEOUT_MS = 60_000;
const scripts = new Map<string, Promise<HCaptcha>>();

/**
 * hCaptcha's script sets `window.hcaptcha` and then calls the global function named in `onload`.
 */
function load(scriptUrl: string, languageCode: string): Promise<HCaptcha> {
  const query = new URLSearchParams({ render: "explicit", onload: "onCaptcha", hl: languageCode });
  const src = `${scriptUrl}?${query.toString()}`;
  const loading =
    scripts.get(src) ??
    new Promise<HCaptcha>((resolve, reject) => {
      const page = window as unknown as { hcaptcha: HCaptcha; onCaptcha: () => void };
      page.onCaptcha = () => resolve(page.hcaptcha);
      const script = Object.assign(document.createElement("script"), { src });
      script.onerror = () => {
        scripts.delete(src);
        script.remove();
        reject(new Error("The captcha's script can't be loaded"));
      };
      document.head.append(script);
    });
  scripts.set(src, loading);
  return loading;
}

/** The hCaptcha widget, rendered directly into the page. */
export function CaptchaWidget({
  visible,
  siteKey,
  scriptUrl,
  size,
  languageCode,
  onMessage,
  children,
}: CaptchaWidgetProps) {
  const onMessageRef = useRef(onMessage);
  useEffect(() => void (onMessageRef.current = onMessage));

  useEffect(() => {
    if (!visible) return undefined;
    const container = document.createElement("div");
    document.body.append(container);
    let remove = () => {};
    const timeout = setTimeout(() => onMessageRef.current("error"), TIMEOUT_MS);
    const report = (message?: string) => (token: string) => {
      clearTimeout(timeout);
      onMessageRef.current(message ?? token);
    };
    load(scriptUrl, languageCode).then((service) => {
      if (!container.isConnected) return;
      const widget = service.render(container, {
        sitekey: siteKey,
        size,
        callback: report(),
        "open-callback": report("open"),
        "close-callback": report("challenge-closed"),
        "error-callback": report("error"),
        "expired-callback": report("expired"),
        "chalexpired-callback": report("expired"),
      });
      remove = () => service.remove(widget);
      service.execute(widget);
    }, report("error"));

    return () => {
      clearTimeout(timeout);
      remove();
      container.remove();
    };
  }, [visible, siteKey, scriptUrl, size, languageCode]);
  return children;
}

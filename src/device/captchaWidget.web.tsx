import { useEffect, useRef } from "react";
import type { CaptchaWidgetProps } from "./captchaWidget";

interface Service {
  render(container: HTMLElement, settings: Record<string, unknown>): unknown;
  execute(widget: unknown): void;
  remove(widget: unknown): void;
}

const patience = 15_000;
const scripts = new Map<string, Promise<Service>>();

/** The service's script puts itself on the window, and then calls the function named in its address. */
function load(scriptUrl: string, languageCode: string): Promise<Service> {
  const query = new URLSearchParams({ render: "explicit", onload: "onCaptcha", hl: languageCode });
  const src = `${scriptUrl}?${query.toString()}`;
  const loading =
    scripts.get(src) ??
    new Promise<Service>((resolve, reject) => {
      const page = window as unknown as { hcaptcha: Service; onCaptcha: () => void };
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

/** The same service that phones show in a web view, drawn into the page. */
export function CaptchaWidget({
  visible,
  siteKey,
  scriptUrl,
  size,
  languageCode,
  onMessage,
}: CaptchaWidgetProps) {
  const tell = useRef(onMessage);
  useEffect(() => void (tell.current = onMessage));

  useEffect(() => {
    if (!visible) return undefined;
    const container = document.createElement("div");
    document.body.append(container);
    let remove = () => {};
    const late = setTimeout(() => tell.current("error"), patience);
    const says = (message?: string) => (token: string) => {
      clearTimeout(late);
      tell.current(message ?? token);
    };
    load(scriptUrl, languageCode).then((service) => {
      if (!container.isConnected) return;
      const widget = service.render(container, {
        sitekey: siteKey,
        size,
        callback: says(),
        "open-callback": says("open"),
        "close-callback": says("challenge-closed"),
        "error-callback": says("error"),
        "expired-callback": says("expired"),
        "chalexpired-callback": says("expired"),
      });
      remove = () => service.remove(widget);
      service.execute(widget);
    }, says("error"));

    return () => {
      clearTimeout(late);
      remove();
      container.remove();
    };
  }, [visible, siteKey, scriptUrl, size, languageCode]);
  return null;
}

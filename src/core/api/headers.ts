import type { Middleware } from "openapi-fetch";
import { i18n } from "@/i18n/i18n";
import { deviceManager } from "../deviceManager";
import { logger } from "../logger";

const languageLog = logger.child({ middleware: "language" });
const deviceLog = logger.child({ middleware: "device" });
const fingerprintLog = logger.child({ middleware: "deviceFingerprint" });

/** Maps the app's language code to the backend's. */
export const mapLanguageCode = (language: string) => (language === "zh-Hans" ? "zh" : language);

export const languageMiddleware = {
  onRequest({ request }) {
    try {
      if (!i18n.currentLanguage) return;
      const code = mapLanguageCode(i18n.currentLanguage);
      request.headers.set("Accept-Language", code);
      languageLog.debug("Accept-Language header added to request:", { url: request.url, code });
    } catch (error) {
      languageLog.error("Failed to set Accept-Language header:", error);
    }
  },
} satisfies Middleware;

export const deviceIdMiddleware = {
  onRequest({ request }) {
    const id = deviceManager.getDeviceIdSync() ?? "";
    request.headers.set("X-Device-Id", id);
    deviceLog.debug("Device ID header added", { id, url: request.url });
  },
} satisfies Middleware;

export const deviceFingerprintMiddleware = {
  async onRequest({ request }) {
    const fingerprint = await deviceManager.getDeviceFingerprint();
    if (fingerprint) request.headers.set("X-Device-Fingerprint", fingerprint);
    else fingerprintLog.debug("Device fingerprint not ready, skipping header");
  },
} satisfies Middleware;

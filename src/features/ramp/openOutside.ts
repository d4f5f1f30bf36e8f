import { logger } from "@/core/logger";
import { openUrl } from "@/device/browser";

/** Opens one of the provider's support links in another app. A phone may have none for it. */
export const openOutside = (url: string) =>
  void openUrl(url).catch((error: unknown) => logger.warn("Failed to open a support link", error));

import { openInAppBrowser } from "@/device/browser";
import { logger } from "./logger";

const log = logger.child({ util: "handleOpenInBrowser" });

/** Opens a page in the in-app browser. Failures are logged, never thrown. */
export async function handleOpenInBrowser(url: string) {
  try {
    const result = await openInAppBrowser(url);
    log.info("In-app browser", { result });
    return result;
  } catch (error) {
    log.error("Failed to open in-app browser", error, { url });
    return undefined;
  }
}

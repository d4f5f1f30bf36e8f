import { openInAppBrowser } from "@/device/browser";
import { logger } from "./logger";
import { withoutQueries } from "./scrub";

const log = logger.child({ util: "handleOpenInBrowser" });

/** Opens a page in the in-app browser. Failures are logged, never thrown. */
export async function handleOpenInBrowser(url: string) {
  try {
    const result = await openInAppBrowser(url);
    log.info("In-app browser", { result });
    return result;
  } catch (error) {
    log.error("Failed to open in-app browser", {
      url: withoutQueries(url),
      // The system's message may repeat the URL.
      error: withoutQueries(String(error)),
    });
    return undefined;
  }
}

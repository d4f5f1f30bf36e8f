import { openInAppBrowser } from "@/device/browser";
import { logger } from "./logger";

const log = logger.child({ util: "handleOpenInBrowser" });

/** Shows a web page inside the app. It never fails: without a browser nothing opens. */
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

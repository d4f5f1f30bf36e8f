import { copyToClipboard } from "@/core/clipboard";
import { hasShareSheet, shareText } from "@/device/share";
import { i18n } from "@/i18n/i18n";
import { toast } from "./toast/toast";

/**
 * Opens the share sheet with a text; false when the user didn't share it. Some browsers have no share
 * sheet. There the text is copied, and the user is told.
 */
export async function shareOrCopy(message: string) {
  if (hasShareSheet) return shareText(message);
  await copyToClipboard(message);
  toast.info(i18n.t("common.copied"));
  return false;
}

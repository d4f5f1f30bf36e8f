import { analyticsService } from "@/core/analytics/analyticsService";
import { type ForceUpdateResult } from "@/core/appVersion";
import { openUrl } from "@/device/browser";
import { systemAlert } from "@/device/systemAlert";

export function reportForceUpdate({ currentVersion, minVersion, platform }: ForceUpdateResult) {
  void analyticsService.logCustomEvent("force_update_shown", {
    currentVersion,
    minVersion,
    platform,
  });
}

/** What every button does that demands an update. */
export async function openStore(storeUrl: string | undefined) {
  void analyticsService.logCustomEvent("force_update_button_pressed");
  if (!storeUrl) return;
  try {
    await openUrl(storeUrl);
  } catch (error) {
    analyticsService.logError("force_update_open_store_failed", { error: String(error) });
  }
}

/** The demand to update as a dialog of the system's, for places where no screen can be pushed. */
export function showForceUpdateAlert(result: ForceUpdateResult) {
  reportForceUpdate(result);
  systemAlert(
    "Update Required",
    `Current version (${result.currentVersion}) is no longer supported. Please update to continue.`,
    [
      { text: "Cancel", style: "cancel" },
      { text: "Update Now", onPress: () => void openStore(result.storeUrl) },
    ],
  );
}

import { atom } from "jotai";
import { logger } from "@/core/logger";
import { store } from "@/core/store";
import { systemAlert } from "@/device/systemAlert";
import { checkForUpdate, downloadUpdate, runningUpdate } from "@/device/updates";
import { i18n } from "@/i18n/i18n";
import { restartApp } from "../links/redirectSystemPath";

const log = logger.child({ module: "otaController" });

/** True from a check by hand until it fails, finds nothing or restarts the app. The automatic prompt waits. */
export const isUpdatingByHandAtom = atom(false);

let runningDownload: Promise<void> | undefined;

/** Joins the download that is running, if there is one. */
export const downloadOnce = () =>
  (runningDownload ??= downloadUpdate().finally(() => (runningDownload = undefined)));

function fail(error: unknown) {
  log.error("Error checking for updates", error);
  store.set(isUpdatingByHandAtom, false);
  systemAlert(i18n.t("settings.update.errorTitle"), i18n.t("settings.update.errorMessage"));
}

/** The check that the user starts. It reports each step in an alert, and never rejects. */
export async function handleCheckForUpdate() {
  if (store.get(isUpdatingByHandAtom)) return;
  store.set(isUpdatingByHandAtom, true);
  const t = i18n.translate;
  const { isEmbedded, id, createdAt } = runningUpdate;
  log.info(`isEmbeddedLaunch: ${isEmbedded}, updateId: ${id}, createdAt: ${createdAt}`);
  try {
    if (!(await checkForUpdate())) {
      store.set(isUpdatingByHandAtom, false);
      return systemAlert(t("settings.update.noUpdate"), t("settings.update.noUpdateMessage"));
    }
    systemAlert(t("settings.update.available"), t("settings.update.availableMessage"));
    await downloadOnce();
    systemAlert(t("settings.update.downloaded"), t("settings.update.downloadedMessage"), [
      { text: t("settings.notification.ok"), onPress: () => void restartApp().catch(fail) },
    ]);
  } catch (error) {
    fail(error);
  }
}

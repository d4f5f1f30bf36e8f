import { type UpdatesState } from "./updates";

/** A browser loads the newest code with the page, so it never has an update. */
const none: UpdatesState = {
  isUpdateAvailable: false,
  isDownloading: false,
  isRestarting: false,
  isUpdatePending: false,
  restartCount: 0,
};

export const runningUpdate = { id: "", isEmbedded: true, createdAt: "", manifest: undefined };

export const useUpdates = () => none;
export const checkForUpdate = async () => false;
export const downloadUpdate = async () => {};

export const reloadApp = async () => window.location.reload();

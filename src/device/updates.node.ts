import { useSyncExternalStore } from "react";
import { type AvailableUpdate, type UpdatesState } from "./updates";

const fresh: UpdatesState = {
  isUpdateAvailable: false,
  isDownloading: false,
  isRestarting: false,
  isUpdatePending: false,
  restartCount: 0,
};
let state = fresh;
const listeners = new Set<() => void>();

function change(next: Partial<UpdatesState>) {
  state = { ...state, ...next };
  listeners.forEach((listener) => listener());
}

const untouched = {
  published: undefined as AvailableUpdate | undefined,
  checkError: undefined as Error | undefined,
  downloadError: undefined as Error | undefined,
  reloadError: undefined as Error | undefined,
  asked: [] as ("check" | "download" | "reload")[],
};

/** The source of updates, as a test sets it, and what the app has asked of it. */
export const updateSource = { ...untouched };

/** Forgets everything, as a new start of the app does. */
export function restart() {
  state = fresh;
  Object.assign(updateSource, untouched, { asked: [] });
}

export const runningUpdate = { id: "", isEmbedded: true };

export const useUpdates = () =>
  useSyncExternalStore(
    (listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    () => state,
  );

export async function checkForUpdate() {
  updateSource.asked.push("check");
  const { published, checkError } = updateSource;
  if (checkError) change({ checkError });
  else change({ isUpdateAvailable: published !== undefined, availableUpdate: published });
}

export async function downloadUpdate() {
  updateSource.asked.push("download");
  const { downloadError } = updateSource;
  change(downloadError ? { downloadError } : { isUpdatePending: true });
}

export async function reloadApp() {
  updateSource.asked.push("reload");
  if (updateSource.reloadError) throw updateSource.reloadError;
}

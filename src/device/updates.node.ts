import { useSyncExternalStore } from "react";
import { type AvailableUpdate, type UpdatesState } from "./updates";

const initialState: UpdatesState = {
  isUpdateAvailable: false,
  isDownloading: false,
  isRestarting: false,
  isUpdatePending: false,
  restartCount: 0,
};
let state = initialState;
const listeners = new Set<() => void>();

function change(next: Partial<UpdatesState>) {
  state = { ...state, ...next };
  listeners.forEach((listener) => listener());
}

const initialSource = {
  published: undefined as AvailableUpdate | undefined,
  checkError: undefined as Error | undefined,
  downloadError: undefined as Error | undefined,
  reloadError: undefined as Error | undefined,
  asked: [] as ("check" | "download" | "reload")[],
};

/** The fake update server. Tests set its answers and read the calls that the app made. */
export const updateSource = { ...initialSource };

/** Resets all state, as restarting the app would. */
export function restart() {
  state = initialState;
  Object.assign(updateSource, initialSource, { asked: [] });
}

export const runningUpdate = { id: "", isEmbedded: true, createdAt: "", manifest: undefined };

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
  if (checkError) throw checkError;
  return published !== undefined;
}

export async function downloadUpdate() {
  updateSource.asked.push("download");
  const { downloadError } = updateSource;
  change(downloadError ? { downloadError } : { isUpdatePending: true });
  if (downloadError) throw downloadError;
}

export async function reloadApp() {
  updateSource.asked.push("reload");
  if (updateSource.reloadError) throw updateSource.reloadError;
}

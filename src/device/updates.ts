import * as Updates from "expo-updates";

/** An update of the app's own code that came, or could come, over the air. */
export interface AvailableUpdate {
  updateId?: string | undefined;
  /** What its publisher says of it. */
  manifest?: object | undefined;
}

export interface UpdatesState {
  isUpdateAvailable: boolean;
  isDownloading: boolean;
  isRestarting: boolean;
  /** Downloaded, and waits for the app to start anew. */
  isUpdatePending: boolean;
  restartCount: number;
  checkError?: Error | undefined;
  downloadError?: Error | undefined;
  availableUpdate?: AvailableUpdate | undefined;
}

/** The code that runs: the one in the app's package, or an update that came over the air. */
export const runningUpdate = {
  id: Updates.updateId ?? "",
  isEmbedded: Updates.isEmbeddedLaunch,
};

export const useUpdates = (): UpdatesState => Updates.useUpdates();

/** What it finds, or its failure, shows in `useUpdates`. Builds without a source of updates find none. */
export async function checkForUpdate(): Promise<void> {
  if (process.env.EXPO_PUBLIC_UPDATES_URL) await Updates.checkForUpdateAsync().catch(() => {});
}

/** The end of it shows in `useUpdates` too. */
export async function downloadUpdate(): Promise<void> {
  await Updates.fetchUpdateAsync().catch(() => {});
}

/** Starts the app anew, with the downloaded update if there is one. */
export const reloadApp = (): Promise<void> => Updates.reloadAsync();

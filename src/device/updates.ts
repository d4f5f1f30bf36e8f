import * as Updates from "expo-updates";

/** The code that runs: the one in the app's package, or an update that came over the air. */
export const runningUpdate = {
  id: Updates.updateId ?? "",
  isEmbedded: Updates.isEmbeddedLaunch,
};

export const reloadApp = () => Updates.reloadAsync();

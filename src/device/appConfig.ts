import Constants from "expo-constants";

/** The parts of app.config.ts that the running code was published with. */
export const appConfig = {
  version: Constants.expoConfig?.version ?? "",
  extra: Constants.expoConfig?.extra ?? {},
};

import Constants from "expo-constants";

export const appInfo = {
  name: Constants.expoConfig?.name ?? "",
  version: Constants.expoConfig?.version ?? "",
  build: "",
  commit: String(Constants.expoConfig?.extra?.["gitCommitHash"] ?? ""),
  osName: "Web",
  osVersion: "",
  brand: "",
  model: navigator.userAgent,
  deviceName: "",
  isDevice: true,
};

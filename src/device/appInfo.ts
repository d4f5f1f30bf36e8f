import * as Application from "expo-application";
import Constants from "expo-constants";
import * as Device from "expo-device";
import { Platform } from "react-native";

/** What the app and the device say of themselves. */
export const appInfo = {
  name: Application.applicationName ?? "",
  version: Application.nativeApplicationVersion ?? "",
  build: Application.nativeBuildVersion ?? "",
  commit: String(Constants.expoConfig?.extra?.["gitCommitHash"] ?? ""),
  // Many Android phones give the name of their maker's build there.
  osName: Platform.OS === "android" ? "Android" : (Device.osName ?? ""),
  osVersion: Device.osVersion ?? "",
  brand: Device.brand ?? "",
  model: Device.modelName ?? "",
  deviceName: Device.deviceName ?? "",
  /** False in a simulator. */
  isDevice: Device.isDevice,
};

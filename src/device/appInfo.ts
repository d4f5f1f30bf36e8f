import * as Application from "expo-application";
import Constants from "expo-constants";
import * as Device from "expo-device";
import { Platform } from "react-native";

/** Version and model information about the app and the device. */
export const appInfo = {
  name: Application.applicationName ?? "",
  version: Application.nativeApplicationVersion ?? "",
  build: Application.nativeBuildVersion ?? "",
  commit: String(Constants.expoConfig?.extra?.["gitCommitHash"] ?? ""),
  // Many Android phones report the manufacturer's build name as `osName`.
  osName: Platform.OS === "android" ? "Android" : (Device.osName ?? ""),
  osVersion: Device.osVersion ?? "",
  brand: Device.brand ?? "",
  model: Device.modelName ?? "",
  deviceName: Device.deviceName ?? "",
  /** False in a simulator. */
  isDevice: Device.isDevice,
};

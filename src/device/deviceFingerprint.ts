import { Platform } from "react-native";
import { getAndroidId, getIosIdForVendorAsync } from "expo-application";
import * as Device from "expo-device";
import { sha256 } from "./digest";

/** A stable id for this device that reveals nothing else about it. */
export async function deviceFingerprint(): Promise<string> {
  const id = Platform.OS === "ios" ? await getIosIdForVendorAsync() : getAndroidId();
  return sha256([id, Device.brand, Device.modelName, Device.totalMemory].join("|"));
}

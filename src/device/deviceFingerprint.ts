import { Platform } from "react-native";
import { getAndroidId, getIosIdForVendorAsync } from "expo-application";
import { CryptoDigestAlgorithm, digestStringAsync } from "expo-crypto";
import * as Device from "expo-device";

/** The same for every run on this device, and tells nothing else about it. */
export async function deviceFingerprint(): Promise<string> {
  const id = Platform.OS === "ios" ? await getIosIdForVendorAsync() : getAndroidId();
  const traits = [id, Device.brand, Device.modelName, Device.totalMemory].join("|");
  return digestStringAsync(CryptoDigestAlgorithm.SHA256, traits);
}

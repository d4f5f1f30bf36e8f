import * as SecureStore from "expo-secure-store";
import { Platform } from "react-native";

const options: SecureStore.SecureStoreOptions = {
  // Items are readable when a push wakes the locked app, and are never restored to another phone.
  keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
};

/**
 * A system update can break the key with which Android encrypts our items, until a later one mends it or for
 * good (react-native-keychain issues 458 and 617). What can't be written any more goes to a second place with a
 * key of its own. An item there is always newer than the one in the first place.
 */
const spare = Platform.OS === "android" && { ...options, keychainService: "spare" };

/** Secrets, encrypted by the device. Keys may hold letters, digits, ".", "-" and "_". */
export async function getItem(key: string): Promise<string | null> {
  const newer = spare ? await SecureStore.getItemAsync(key, spare) : null;
  return newer ?? SecureStore.getItemAsync(key, options);
}

export async function setItem(key: string, value: string): Promise<void> {
  try {
    await SecureStore.setItemAsync(key, value, options);
    if (spare) await SecureStore.deleteItemAsync(key, spare);
  } catch (error) {
    if (!spare) throw error;
    await SecureStore.setItemAsync(key, value, spare);
  }
}

export async function removeItem(key: string): Promise<void> {
  // In this order, a failure in between doesn't bring back an older item.
  await SecureStore.deleteItemAsync(key, options);
  if (spare) await SecureStore.deleteItemAsync(key, spare);
}

import * as SecureStore from "expo-secure-store";

const options: SecureStore.SecureStoreOptions = {
  // Items are readable when a push wakes the locked app, and are never restored to another phone.
  keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
};

/** Secrets, encrypted by the device. Keys may hold letters, digits, ".", "-" and "_". */
export const getItem = (key: string): Promise<string | null> =>
  SecureStore.getItemAsync(key, options);
export const setItem = (key: string, value: string): Promise<void> =>
  SecureStore.setItemAsync(key, value, options);
export const removeItem = (key: string): Promise<void> => SecureStore.deleteItemAsync(key, options);

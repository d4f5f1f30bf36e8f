import AsyncStorage from "@react-native-async-storage/async-storage";

/** Persistent, unencrypted storage for small strings. Secrets belong in `secureStore`. */
export const getItem = (key: string): Promise<string | null> => AsyncStorage.getItem(key);
export const setItem = (key: string, value: string): Promise<void> =>
  AsyncStorage.setItem(key, value);
export const removeItem = (key: string): Promise<void> => AsyncStorage.removeItem(key);
export const getKeys = (): Promise<readonly string[]> => AsyncStorage.getAllKeys();

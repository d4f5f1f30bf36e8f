import AsyncStorage from "@react-native-async-storage/async-storage";
import { AppState, Platform } from "react-native";
import { whenInApp } from "./whenInApp";

/**
 * Persistent, unencrypted storage for small strings. Secrets belong in `secureStore`. After a restart, an iPhone
 * may start the app before it is unlocked, when nothing can be read yet. The answer then waits for the user, who
 * would otherwise find an app without session and settings (firebase-ios-sdk pull 9622).
 */
export async function getItem(key: string): Promise<string | null> {
  try {
    return await AsyncStorage.getItem(key);
  } catch (error) {
    if (Platform.OS !== "ios" || AppState.currentState !== "background") throw error;
    await new Promise<void>(whenInApp);
    return AsyncStorage.getItem(key);
  }
}
export const setItem = (key: string, value: string): Promise<void> =>
  AsyncStorage.setItem(key, value);
export const removeItem = (key: string): Promise<void> => AsyncStorage.removeItem(key);
export const getKeys = (): Promise<readonly string[]> => AsyncStorage.getAllKeys();

import {
  AndroidImportance,
  dismissAllNotificationsAsync,
  getExpoPushTokenAsync,
  getPermissionsAsync,
  IosAuthorizationStatus,
  requestPermissionsAsync,
  setAutoServerRegistrationEnabledAsync,
  setBadgeCountAsync,
  setNotificationChannelAsync,
  unregisterForNotificationsAsync,
} from "expo-notifications";
import { AppState, Linking, Platform } from "react-native";

/** "granted" when the user lets the app show notifications. */
export const notificationPermission = async (): Promise<string> =>
  (await getPermissionsAsync()).status;

/** Never prompts. Provisional authorisation on iOS counts, because it delivers quietly. */
export async function hasNotificationPermission(): Promise<boolean> {
  const { granted, ios } = await getPermissionsAsync();
  return granted || ios?.status === IosAuthorizationStatus.PROVISIONAL;
}

export const openNotificationSettings = (): Promise<unknown> => Linking.openSettings();

export const askNotificationPermission = async (): Promise<string> =>
  (await requestPermissionsAsync()).status;

/** The Expo push token of this device for the project. */
export const getPushToken = async (projectId: string): Promise<string> =>
  (await getExpoPushTokenAsync({ projectId })).data;

/**
 * Deletes the phone's push token, so that messages stop even if the backend goes on sending them, and takes
 * those that have come out of the phone's list.
 */
export async function stopPushMessages(): Promise<void> {
  // The token can't be deleted without a network, so nothing here may wait for that.
  void Promise.allSettled([dismissAllNotificationsAsync(), setBadgeCountAsync(0)]);
  // Otherwise the library registers again by itself when the app starts.
  await setAutoServerRegistrationEnabledAsync(false).catch(() => {});
  await unregisterForNotificationsAsync();
}

/** Android shows the permission prompt only after the app has created a channel. */
export async function setUpNotificationChannel(): Promise<void> {
  if (Platform.OS !== "android") return;
  await setNotificationChannelAsync("default", {
    name: "default",
    importance: AndroidImportance.MAX,
    vibrationPattern: [0, 250, 250, 250],
    lightColor: "#FF231F7C",
  });
}

/**
 * Takes the number off an iPhone's icon whenever the app comes to the front. On Android, the same call would
 * take all messages out of the phone's list.
 */
export function clearBadgeInFront() {
  if (Platform.OS !== "ios") return undefined;
  const clear = (state: typeof AppState.currentState) => {
    if (state === "active") setBadgeCountAsync(0).catch(() => {});
  };
  clear(AppState.currentState);
  const subscription = AppState.addEventListener("change", clear);
  return () => subscription.remove();
}

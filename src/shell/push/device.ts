import { fetchClient } from "@/core/api/client";
import { getCurrentPlatform } from "@/core/appVersion";
import { PUSH_PROJECT_ID } from "@/core/constants";
import {
  askNotificationPermission,
  getPushToken,
  notificationPermission,
  setUpNotificationChannel,
} from "@/device/notifications";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /notifications/push/register": { body: { expoToken: string; platform: string } };
    "POST /notifications/push/unregister": { body: { expoToken: string } };
  }
}

/** Whether notifications are allowed. Prompts the user unless permission is already granted. */
export async function requestNotificationPermissions(): Promise<boolean> {
  await setUpNotificationChannel();
  if ((await notificationPermission()) === "granted") return true;
  return (await askNotificationPermission()) === "granted";
}

/** Undefined when notifications are not allowed. */
async function getExpoPushToken(): Promise<string | undefined> {
  if (!(await requestNotificationPermissions())) return undefined;
  if (!PUSH_PROJECT_ID) throw new Error("Push project id not found");
  return getPushToken(PUSH_PROJECT_ID);
}

export async function registerPushDevice(): Promise<{ expoToken: string } | undefined> {
  const expoToken = await getExpoPushToken();
  if (!expoToken) return undefined;
  const { error } = await fetchClient.POST("/notifications/push/register", {
    body: { expoToken, platform: getCurrentPlatform() },
  });
  if (error) throw new Error("Failed to register push device");
  return { expoToken };
}

export async function unregisterPushDevice(expoToken: string): Promise<void> {
  const { error } = await fetchClient.POST("/notifications/push/unregister", {
    body: { expoToken },
  });
  if (error) throw new Error("Failed to unregister push device");
}

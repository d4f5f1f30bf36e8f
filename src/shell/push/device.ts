import { fetchClient } from "@/core/api/client";
import { getCurrentPlatform } from "@/core/appVersion";
import { abortAfter, createQueue } from "@/core/async";
import { PUSH_PROJECT_ID } from "@/core/constants";
import {
  askNotificationPermission,
  getPushToken,
  notificationPermission,
  setUpNotificationChannel,
  stopPushMessages,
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

/** In milliseconds. A phone without a network may never answer. */
const tokenTimeout = 30_000;

/** Undefined when notifications are not allowed. */
async function getExpoPushToken(): Promise<string | undefined> {
  if (!(await requestNotificationPermissions())) return undefined;
  if (!PUSH_PROJECT_ID) throw new Error("Push project id not found");
  return abortAfter(tokenTimeout, () => getPushToken(PUSH_PROJECT_ID));
}

/** The deletion of the last user's token would otherwise take the next user's with it. */
const enqueue = createQueue();
let isRegistering = false;

export const registerPushDevice = () => enqueue(register);

async function register(): Promise<{ expoToken: string } | undefined> {
  isRegistering = true;
  try {
    const expoToken = await getExpoPushToken();
    if (!expoToken) return undefined;
    const { error } = await fetchClient.POST("/notifications/push/register", {
      body: { expoToken, platform: getCurrentPlatform() },
    });
    if (error) throw new Error("Failed to register push device");
    return { expoToken };
  } finally {
    isRegistering = false;
  }
}

/** Ends the push messages on this device, without the backend. */
export function silencePushDevice(): Promise<void> {
  // The app may be closed before a registration under way has ended, which may bring a new token.
  const firstTry = isRegistering ? stopPushMessages().catch(() => {}) : undefined;
  return enqueue(async () => {
    await firstTry;
    await stopPushMessages();
  });
}

export async function unregisterPushDevice(expoToken: string): Promise<void> {
  const { error } = await fetchClient.POST("/notifications/push/unregister", {
    body: { expoToken },
  });
  if (error) throw new Error("Failed to unregister push device");
}

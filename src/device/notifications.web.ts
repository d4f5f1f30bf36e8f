import { SANDBOX } from "./sandbox";

const supported = "Notification" in window;

export const notificationPermission = async (): Promise<string> =>
  supported ? Notification.permission : "denied";

export const askNotificationPermission = async (): Promise<string> =>
  supported ? Notification.requestPermission() : "denied";

export const hasNotificationPermission = async () => (await notificationPermission()) === "granted";

/** A page can't open the browser's settings, but it can ask. */
export const openNotificationSettings = (): Promise<unknown> => askNotificationPermission();

/** Expo push doesn't reach browsers, so each one makes up a token that the sandbox accepts. */
export async function getPushToken(_projectId: string): Promise<string> {
  if (!SANDBOX) throw new Error("No push messages come here.");
  const token = localStorage.getItem("push_token") ?? `ExponentPushToken[${crypto.randomUUID()}]`;
  localStorage.setItem("push_token", token);
  return token;
}

export const stopPushMessages = async () => {};

export const setUpNotificationChannel = async () => {};

export const clearBadgeInFront = () => {};

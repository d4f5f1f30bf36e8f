const supported = "Notification" in window;

export const notificationPermission = async (): Promise<string> =>
  supported ? Notification.permission : "denied";

export const askNotificationPermission = async (): Promise<string> =>
  supported ? Notification.requestPermission() : "denied";

/** The push platform doesn't reach browsers. The sandbox takes this page for a device of its own. */
export async function getPushToken(_projectId: string): Promise<string> {
  if (process.env.EXPO_PUBLIC_SANDBOX === "true")
    return `ExponentPushToken[${crypto.randomUUID()}]`;
  throw new Error("This browser gets no push messages.");
}

export const setUpNotificationChannel = async () => {};

export const showNotificationsInForeground = () => {};

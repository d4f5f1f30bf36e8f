export const notificationPermission = async (): Promise<string> => "denied";

export const askNotificationPermission = async (): Promise<string> => "denied";

export const getPushToken = async (_projectId: string) => "ExponentPushToken[test]";

export const setUpNotificationChannel = async () => {};

export const showNotificationsInForeground = () => {};

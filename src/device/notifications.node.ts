export const notificationPermission = async (): Promise<string> => "denied";

export const askNotificationPermission = async (): Promise<string> => "denied";

export const hasNotificationPermission = async () => false;

export const openNotificationSettings = async (): Promise<unknown> => undefined;

export const getPushToken = async (_projectId: string) => "ExponentPushToken[test]";

export const stopPushMessages = async () => {};

export const setUpNotificationChannel = async () => {};

export const clearBadgeInFront = () => {};

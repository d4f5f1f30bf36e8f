import * as library from "expo-notifications";
import type * as Notifications from "./notifications";

jest.mock("expo-notifications", () => ({
  dismissAllNotificationsAsync: jest.fn(async () => {}),
  setBadgeCountAsync: jest.fn(async () => true),
  setAutoServerRegistrationEnabledAsync: async () => {},
  unregisterForNotificationsAsync: () => Promise.reject(new Error("SERVICE_NOT_AVAILABLE")),
}));
const { stopPushMessages } = jest.requireActual<typeof Notifications>("./notifications.ts");

test("a user's notifications leave the phone with them, also without a network", async () => {
  await expect(stopPushMessages()).rejects.toThrow();
  expect(library.dismissAllNotificationsAsync).toHaveBeenCalled();
  expect(library.setBadgeCountAsync).toHaveBeenCalledWith(0);
});

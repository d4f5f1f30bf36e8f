import * as library from "expo-notifications";
import { AppState, Platform } from "react-native";
import type * as Notifications from "./notifications";

jest.mock("expo-notifications", () => ({
  dismissAllNotificationsAsync: jest.fn(async () => {}),
  setBadgeCountAsync: jest.fn(async () => true),
  setAutoServerRegistrationEnabledAsync: async () => {},
  unregisterForNotificationsAsync: () => Promise.reject(new Error("SERVICE_NOT_AVAILABLE")),
}));
const { clearBadgeInFront, stopPushMessages } =
  jest.requireActual<typeof Notifications>("./notifications.ts");

test("a user's notifications leave the phone with them, also without a network", async () => {
  await expect(stopPushMessages()).rejects.toThrow();
  expect(library.dismissAllNotificationsAsync).toHaveBeenCalled();
  expect(library.setBadgeCountAsync).toHaveBeenCalledWith(0);
});

test("the number on an iPhone's icon goes whenever the app comes to the front", () => {
  const setBadge = jest.mocked(library.setBadgeCountAsync).mockClear();
  const onState = jest.spyOn(AppState, "addEventListener");
  AppState.currentState = "active";
  clearBadgeInFront();
  for (const state of ["background", "active"] as const) onState.mock.lastCall![1](state);
  expect(setBadge.mock.calls).toEqual([[0], [0]]);

  jest.replaceProperty(Platform, "OS", "android");
  clearBadgeInFront();
  expect(setBadge).toHaveBeenCalledTimes(2);
});

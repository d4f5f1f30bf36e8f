import type * as Notifications from "./notifications";

const askService = jest.fn<Promise<string>, []>();
const native = globalThis as unknown as { expo: { modules: Record<string, object> } };
Object.assign(native.expo.modules, {
  ExpoPushTokenManager: { getDevicePushTokenAsync: askService },
  NotificationsServerRegistrationModule: { getInstallationIdAsync: async () => "phone" },
});
const { getPushToken } = jest.requireActual<typeof Notifications>("./notifications.ts");

test("after Google's or Apple's service has failed once, the next try gets a token", async () => {
  const reply = { data: { expoPushToken: "ExponentPushToken[1]" } };
  jest.spyOn(globalThis, "fetch").mockImplementation(async () => Response.json(reply));
  askService.mockRejectedValueOnce(new Error("SERVICE_NOT_AVAILABLE")).mockResolvedValue("token");
  await expect(getPushToken("project")).rejects.toThrow("SERVICE_NOT_AVAILABLE");
  await expect(getPushToken("project")).resolves.toBe("ExponentPushToken[1]");
});

import type * as Updates from "./updates";

const mockNative = {
  __esModule: true,
  isEnabled: true,
  checkForUpdateAsync: async () => ({ isAvailable: true }),
};
jest.mock("expo-updates", () => mockNative);

const { checkForUpdate } = jest.requireActual<typeof Updates>("./updates.ts");

test("code that was exported without an update server looks for updates where the native side has one", async () => {
  expect(process.env.EXPO_PUBLIC_UPDATES_URL).toBe("");
  jest.replaceProperty(globalThis as unknown as { __DEV__: boolean }, "__DEV__", false);
  expect(await checkForUpdate()).toBe(true);
  mockNative.isEnabled = false;
  expect(await checkForUpdate()).toBe(false);
});

import type * as AppInfo from "./appInfo";

jest.mock("expo-application", () => ({}));
jest.mock("expo-constants", () => ({ expoConfig: {} }));
jest.mock("expo-device", () => ({ osName: "samsung/a52qnsxx/a52q:13/TP1A.220624.014" }));
jest.mock("react-native", () => ({ Platform: { OS: "android" } }));

test("an Android phone is one by name, whatever its maker calls the build", () => {
  const { appInfo } = jest.requireActual<typeof AppInfo>("./appInfo.ts");
  expect(appInfo.osName).toBe("Android");
});

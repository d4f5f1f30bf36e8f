import type * as AppInfo from "./appInfo";

jest.mock("expo-application", () => ({}));
jest.mock("expo-constants", () => ({ expoConfig: {} }));
jest.mock("expo-device", () => ({ osName: "samsung/a52qnsxx/a52q:13/TP1A.220624.014" }));
jest.mock("react-native", () => ({ Platform: { OS: "android" } }));

test('reports "Android" as the system\'s name, whatever the manufacturer calls its build', () => {
  const { appInfo } = jest.requireActual<typeof AppInfo>("./appInfo.ts");
  expect(appInfo.osName).toBe("Android");
});

import { appInfo } from "@/device/appInfo";
import { checkForceUpdateRequired } from "./appVersion";

test.each([
  ["1.9.0", "1.10.0", true],
  ["1.10.0", "1.9.9", false],
  ["2.0.0", "2", false],
  ["2.0.0", "2.0.0.1", true],
  ["1.0.0", "v1", false],
  ["1.0.0", "v1.1.0", true],
  // The store has nothing newer than 1.1.0.
  ["1.1.0", "1.1.0-beta.2", false],
  ["1.0.0", "iOS 17", false],
  ["1.0.0", "", false],
  ["1.0.0", null, false],
  ["1.0.0", undefined, false],
  ["", "9.0.0", false],
])("%j where at least %j may run: update required is %j", (version, min_version, isRequired) => {
  appInfo.version = version;
  expect(checkForceUpdateRequired({ min_version: min_version as string })).toMatchObject({
    isRequired,
    currentVersion: version,
  });
});

import { getItem, setItem } from "@/device/keyValueStore";
import type * as Device from "./deviceManager";
import { AsyncStorageKey } from "./storageKeys";

test("the id survives a restart, and an id that is cleared while loading does not come back", async () => {
  await setItem(AsyncStorageKey.DeviceId, "old");
  const load = () => {
    let loaded!: typeof Device;
    jest.isolateModules(() => {
      jest.doMock("@/device/keyValueStore", () => ({ getItem, setItem }));
      loaded = require("./deviceManager");
    });
    return loaded.deviceManager;
  };
  const settled = () => new Promise((done) => setImmediate(done));

  const first = load();
  expect(first.getDeviceIdSync()).toBeUndefined();
  await settled();
  expect(first.getDeviceIdSync()).toBe("old");
  expect(await first.getDeviceFingerprint()).toBe("test-device");

  const second = load();
  await second.clearDeviceId();
  await settled();
  const id = second.getDeviceIdSync();
  expect(id).toMatch(/^[\da-f-]{36}$/);
  expect(await getItem(AsyncStorageKey.DeviceId)).toBe(id);
});

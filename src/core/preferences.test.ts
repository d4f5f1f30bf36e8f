import { getItem, setItem } from "@/device/keyValueStore";
import * as preferences from "./preferences";
import { AsyncStorageKey } from "./storageKeys";
import { store } from "./store";

test("the device's language applies until the user chooses one", async () => {
  expect(await store.get(preferences.userLanguageAtom)).toBe("en");
  await store.set(preferences.userLanguageAtom, "zh-Hant");
  expect(await store.get(preferences.userLanguageAtom)).toBe("zh-Hant");
  expect(await getItem(AsyncStorageKey.UserPreference)).toBe('{"language":"zh-Hant"}');
});

test("the stored referral code is restored without suspending", async () => {
  await setItem(AsyncStorageKey.ReferralCode, '"SUN123"');
  const code = preferences.referralCodeAtom;
  store.sub(code, () => {});
  expect(store.get(code)).toBeUndefined();
  await new Promise((done) => setImmediate(done));
  expect(store.get(code)).toBe("SUN123");
});

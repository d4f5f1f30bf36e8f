import { getItem } from "@/device/keyValueStore";
import * as secureStore from "@/device/secureStore";
import { AsyncStorageKey, SecureStoreKey } from "./storageKeys";
import { withRetry, type TextStore } from "./textStore";

/**
 * Every run of the app leaves this id in ordinary storage, so only the first run of all finds none. Whoever
 * reads the secure store waits for it: an iPhone that was never unlocked since its restart may call a secret
 * "not found" (luka-ios pull 134), and then this isn't read yet either.
 */
export const storedDeviceId = getItem(AsyncStorageKey.DeviceId);

async function removeLeftovers() {
  // What can't be read is not missing, and ends no session.
  const isFirstRun = (await storedDeviceId.catch(() => "")) === null;
  if (!isFirstRun) return;
  const store = withRetry(secureStore);
  await Promise.all(Object.values(SecureStoreKey).map((key) => store.removeItem(key)));
}

/**
 * Resolves when the secure store holds nothing of an earlier installation. An iPhone keeps that store
 * when the app is deleted, and the next user of the phone would be signed in as the last.
 */
export const leftoversRemoved = removeLeftovers();
leftoversRemoved.catch(() => {
  // Whoever waits for it gets the error.
});

/** The secure store, for what must end with the installation. */
export const sessionStore: TextStore = {
  async getItem(key) {
    await leftoversRemoved;
    return secureStore.getItem(key);
  },
  async setItem(key, text) {
    await leftoversRemoved.catch(() => {});
    await secureStore.setItem(key, text);
  },
  async removeItem(key) {
    await leftoversRemoved.catch(() => {});
    await secureStore.removeItem(key);
  },
};

import { Platform } from "react-native";
import type * as Store from "./secureStore";

const items = new Map<string, string>();
/** The names of the keys that the system has broken. */
const broken = new Set<string>();

/** As Android's native side: only an item that is there needs its key, and a removal needs none. */
const place = (key: string, { keychainService = "key_v1" }) => {
  const name = `${keychainService}-${key}`;
  const useKey = () => {
    if (broken.has(keychainService)) throw new Error("Keystore operation failed");
  };
  return { name, useKey };
};
const native = globalThis as unknown as { expo: { modules: Record<string, object> } };
native.expo.modules.ExpoSecureStore = {
  async getValueWithKeyAsync(key: string, options: object) {
    const { name, useKey } = place(key, options);
    if (items.has(name)) useKey();
    return items.get(name) ?? null;
  },
  async setValueWithKeyAsync(value: string, key: string, options: object) {
    const { name, useKey } = place(key, options);
    useKey();
    items.set(name, value);
  },
  deleteValueWithKeyAsync: async (key: string, options: object) =>
    void items.delete(place(key, options).name),
};

test("a key that an update breaks costs only what it had encrypted", async () => {
  jest.replaceProperty(Platform, "OS", "android");
  const { getItem, setItem, removeItem } = jest.requireActual<typeof Store>("./secureStore.ts");
  await setItem("session", "1");
  expect(await getItem("session")).toBe("1");

  broken.add("key_v1");
  await expect(getItem("session")).rejects.toThrow("Keystore");
  await setItem("session", "2");
  expect(await getItem("session")).toBe("2");

  broken.clear();
  expect(await getItem("session")).toBe("2");
  await setItem("session", "3");
  expect(await getItem("session")).toBe("3");

  broken.add("key_v1");
  await setItem("session", "4");
  await removeItem("session");
  expect([...items]).toEqual([]);
});

import { createStore } from "jotai";
import * as device from "@/device/keyValueStore";
import { atomWithAsyncStorage, storedAtom } from "./persistedAtom";

jest.mock("@/device/keyValueStore", () => ({
  __esModule: true,
  ...jest.requireActual<typeof device>("@/device/keyValueStore"),
}));

const initial = { enabled: true, level: 1 };
const settled = () => new Promise((done) => setImmediate(done));
const noop = () => {};

let key = "";
let store = createStore();
beforeEach(() => {
  key = expect.getState().currentTestName!;
  store = createStore();
});
afterEach(() => jest.restoreAllMocks());

test.each([
  ["nothing", undefined, initial],
  ["a record that lacks a field", '{"level":3}', { level: 3 }],
  ["a broken text", "{level", initial],
])("%s on the device", async (_, text, value) => {
  if (text) await device.setItem(key, text);
  const record = atomWithAsyncStorage(key, initial);
  store.sub(record.isHydratedAtom, noop);
  await settled();
  expect(store.get(record.isHydratedAtom)).toBe(false);
  store.sub(record.atom, noop);
  await settled();
  expect([store.get(record.atom), store.get(record.isHydratedAtom)]).toEqual([value, true]);
});

test("writes wait for the stored record and build on it, in order", async () => {
  await device.setItem(key, '{"enabled":false,"level":5}');
  const record = atomWithAsyncStorage(key, initial);
  const level = record.fieldAtom("level");
  void store.set(level, (value) => value + 1);
  void store.set(level, (value) => value * 10);
  await settled();
  expect(store.get(level)).toBe(1);
  store.sub(level, noop);
  await settled();
  expect(store.get(record.atom)).toEqual({ enabled: false, level: 60 });
  expect(JSON.parse((await device.getItem(key))!)).toEqual({ enabled: false, level: 60 });
});

test("a screen that remounts at once keeps the value just written", async () => {
  await device.setItem(key, JSON.stringify(initial));
  const record = atomWithAsyncStorage(key, initial);
  const close = store.sub(record.atom, noop);
  await settled();

  // The write is slowed down so that the next read starts before it ends.
  const { setItem } = device;
  jest.spyOn(device, "setItem").mockImplementation(async (...args) => {
    await settled();
    await settled();
    return setItem(...args);
  });
  await store.set(record.fieldAtom("enabled"), false);
  close();
  store.sub(record.atom, noop);
  for (let turn = 0; turn < 5; turn++) await settled();
  expect(store.get(record.atom)).toEqual({ enabled: false, level: 1 });
});

test("a slow write does not overwrite a later one", async () => {
  const record = atomWithAsyncStorage(key, initial);
  store.sub(record.atom, noop);
  await settled();
  const { setItem } = device;
  jest.spyOn(device, "setItem").mockImplementationOnce(async (...args) => {
    await settled();
    return setItem(...args);
  });
  await store.set(record.fieldAtom("level"), 2);
  await store.set(record.fieldAtom("level"), 3);
  for (let turn = 0; turn < 5; turn++) await settled();
  expect(await device.getItem(key)).toBe('{"enabled":true,"level":3}');
});

test("values still work in memory when storage fails", async () => {
  jest.spyOn(device, "getItem").mockRejectedValue(new Error("locked"));
  jest.spyOn(device, "setItem").mockRejectedValue(new Error("full"));
  const record = atomWithAsyncStorage(key, initial);
  store.sub(record.atom, noop);
  await store.set(record.fieldAtom("level"), 2);
  expect(store.get(record.atom)).toEqual({ enabled: true, level: 2 });
});

describe("a stored value", () => {
  test("is awaited, updated in order and removed by undefined", async () => {
    await device.setItem(key, '"ab"');
    const code = storedAtom<string | undefined>(key, undefined);
    expect(await store.get(code)).toBe("ab");
    void store.set(code, (value) => `${value}c`);
    await store.set(code, (value) => `${value}d`);
    expect([store.get(code), await device.getItem(key)]).toEqual(["abcd", '"abcd"']);
    await store.set(code, undefined);
    expect([store.get(code), await device.getItem(key)]).toEqual([undefined, null]);
  });

  test("keeps a write made before the first read", async () => {
    await device.setItem(key, '"old"');
    const code = storedAtom(key, "");
    const first = store.get(code);
    void store.set(code, "new");
    await first;
    expect(store.get(code)).toBe("new");
  });
});

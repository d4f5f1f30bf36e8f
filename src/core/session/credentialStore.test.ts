import type { TextStore } from "../textStore";
import { createCredentialStore } from "./credentialStore";

const secureKey = "zorvi.user_credentials";
const plainKey = "@zorvi/user_credentials";
const record = { accessToken: "a", refreshToken: "r", userId: "ann" } as any;
const text = JSON.stringify(record);

/** A device store whose operations fail as often as `refuse` says. */
function device(items: Record<string, string> = {}, refuse: Record<string, number> = {}) {
  const maybe = (operation: string) => {
    if ((refuse[operation] ?? 0) <= 0) return;
    refuse[operation]!--;
    throw new Error("The key store is busy");
  };
  const store: TextStore = {
    getItem: async (key) => (maybe("get"), items[key] ?? null),
    setItem: async (key, value) => (maybe("set"), void (items[key] = value)),
    removeItem: async (key) => (maybe("remove"), void delete items[key]),
  };
  return { ...store, items };
}

test.each([
  ["a record", { [secureKey]: text }, {}, record, { [secureKey]: text }, {}],
  ["a record of an earlier version", {}, { [plainKey]: text }, record, { [secureKey]: text }, {}],
  [
    "a half-finished move",
    { [secureKey]: text },
    { [plainKey]: "old" },
    record,
    { [secureKey]: text },
    {},
  ],
  ["a text that is no record", { [secureKey]: '{"accessTok' }, {}, undefined, {}, {}],
  [
    "an emptied entry",
    { [secureKey]: "" },
    { [plainKey]: text },
    undefined,
    { [secureKey]: "" },
    {},
  ],
  ["nothing", {}, {}, undefined, {}, {}],
])("loads %s", async (_, secureItems, plainItems, loaded, secureAfter, plainAfter) => {
  const [secure, plain] = [device(secureItems), device(plainItems)];
  expect(await createCredentialStore(secure, plain).load()).toEqual(loaded);
  expect([secure.items, plain.items]).toEqual([secureAfter, plainAfter]);
});

test("a store that can't be read for a moment keeps the session", async () => {
  const secure = device({ [secureKey]: text }, { get: 3 });
  const stored = createCredentialStore(secure, device());
  await expect(stored.load()).rejects.toThrow("busy");
  expect(await stored.load()).toEqual(record);
});

test("a legacy record that can't be migrated yet still signs the user in, and is migrated later", async () => {
  const [secure, plain] = [device({}, { set: 2 }), device({ [plainKey]: text })];
  expect(await createCredentialStore(secure, plain).load()).toEqual(record);
  expect(plain.items).toEqual({ [plainKey]: text });
  await createCredentialStore(secure, plain).load();
  expect([secure.items, plain.items]).toEqual([{ [secureKey]: text }, {}]);
});

test.each([
  [1, {}],
  [2, { [secureKey]: "" }],
])("a removal that fails %d times leaves no token behind", async (remove, after) => {
  const [secure, plain] = [device({ [secureKey]: text }, { remove }), device({ [plainKey]: text })];
  const stored = createCredentialStore(secure, plain);
  await stored.remove();
  expect([secure.items, plain.items]).toEqual([after, {}]);
  expect(await stored.load()).toBeUndefined();
});

test("a removal never overtakes the write before it", async () => {
  const secure = device();
  const { setItem } = secure;
  secure.setItem = async (key, value) => {
    await new Promise((done) => setTimeout(done, 20));
    return setItem(key, value);
  };
  const stored = createCredentialStore(secure, device());
  await Promise.all([stored.save(record), stored.remove()]);
  expect(secure.items).toEqual({});
});

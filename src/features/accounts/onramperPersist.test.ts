import { sleep } from "@/core/async";
import type { UserCredential } from "@/core/session/credentialStore";

const key = "@zorvi/onramper_persist:ann";

/** Starts the app anew for Ann, on a device that holds `text`. */
async function start(text: string) {
  jest.resetModules();
  // Jotai warns when a second copy of it finds the first one's store.
  Reflect.deleteProperty(globalThis, "__JOTAI_DEFAULT_STORE__");
  const device = await import("@/device/keyValueStore");
  await device.setItem(key, text);
  const { store } = await import("@/core/store");
  const { userCredentialAtom } = await import("@/core/session/session");
  const signIn = (userId: string) => store.set(userCredentialAtom, { userId } as UserCredential);
  signIn("ann");
  const stored = async () => {
    await sleep(0);
    return JSON.parse((await device.getItem(key))!) as unknown;
  };
  return { store, stored, signIn, atoms: await import("./onramperPersist") };
}

test("dismissals before the load build on what was stored, each id once", async () => {
  const { store, stored, atoms } = await start('{"dismissedIntentIds":["old"]}');
  await Promise.all(["new", "new"].map((id) => store.set(atoms.dismissIntentAtom, id)));
  expect(await stored()).toEqual({
    dismissedIntentIds: ["old", "new"],
    lastSeenIntentCount: 0,
    hasVisitedFiatHistory: false,
  });
  expect(store.get(atoms.isIntentDismissedAtom)("new")).toBe(true);
});

test.each(['{"lastSeenIntentCount":3}', "not JSON", "null"])(
  "a missing field reads as its default after loading %s",
  async (text) => {
    const { store, atoms } = await start(text);
    store.sub(atoms.dismissedIntentIdsAtom, () => {});
    await new Promise<void>((loaded) => store.sub(atoms.isOnramperHydratedAtom, loaded));
    expect(store.get(atoms.dismissedIntentIdsAtom)).toEqual([]);
  },
);

test("the next user has a record of their own", async () => {
  const { store, signIn, atoms } = await start("{}");
  await store.set(atoms.hasVisitedFiatHistoryAtom, true);
  signIn("bo");
  await store.set(atoms.dismissIntentAtom, "his");
  await sleep(0);
  expect(store.get(atoms.hasVisitedFiatHistoryAtom)).toBe(false);
});

test("the reset reaches the device although no screen reads the record", async () => {
  const { store, stored, atoms } = await start('{"hasVisitedFiatHistory":true}');
  await store.set(atoms.resetOnramperPersistAtom);
  expect(await stored()).toMatchObject({ hasVisitedFiatHistory: false });
});

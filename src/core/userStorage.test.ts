import { createStore } from "jotai";
import { getItem, setItem } from "@/device/keyValueStore";
import { sleep } from "./async";
import type { UserCredential } from "./session/credentialStore";
import { sessionAtom } from "./session/session";
import { userRecord, userStoredAtom } from "./userStorage";

const user = (userId: string) => ({ userId, accessToken: "token" }) as UserCredential;

test("each user has a value of their own, and a write needs no subscriber", async () => {
  await setItem("seen:ann", "[1]");
  const seen = userStoredAtom<number[]>("seen", []);
  const store = createStore();

  store.set(sessionAtom, user("ann"));
  await store.set(seen.atom, (ids) => [...ids, 2]);
  expect(await getItem("seen:ann")).toBe("[1,2]");

  store.set(sessionAtom, user("bo"));
  expect(store.get(seen.atom)).toEqual([]);
  store.set(sessionAtom, null);
  await store.set(seen.atom, [3]);
  expect(store.get(seen.atom)).toEqual([]);
  store.set(sessionAtom, user("ann"));
  expect(store.get(seen.atom)).toEqual([1, 2]);
});

test("a reader gets the initial value until the stored one is loaded", async () => {
  await setItem("hidden:ann", "true");
  const hidden = userStoredAtom("hidden", false);
  const store = createStore();
  store.set(sessionAtom, user("ann"));
  const read = () => [store.get(hidden.isLoadedAtom), store.get(hidden.atom)];
  store.sub(hidden.atom, () => {});
  expect(read()).toEqual([false, false]);
  await sleep(0);
  expect(read()).toEqual([true, true]);
});

test("a record belongs to one user, and a damaged one is an error rather than none", async () => {
  const drafts = userRecord<{ id: string }>("draft");
  await drafts.write("ann", { id: "a" });
  expect([await drafts.read("ann"), await drafts.read("bo")]).toEqual([{ id: "a" }, undefined]);
  await setItem("draft:bo", "{");
  await expect(drafts.read("bo")).rejects.toThrow();
});

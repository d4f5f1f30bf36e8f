import { atom, type SetStateAction } from "jotai";
import { unwrap } from "jotai/utils";
import * as keyValueStore from "@/device/keyValueStore";
import { createQueue } from "./async";
import { storedAtom } from "./persistedAtom";
import { userIdAtom } from "./session/session";
import { withRetry } from "./textStore";

/*
 * Stored state that belongs to one user has the user's id in its key. Clearing it at sign-out would
 * not be enough: a feature that was not opened in this run has registered nothing with `onUserGone`.
 */

const userKey = (key: string, userId: string) => `${key}:${userId}`;

/**
 * A stored value that follows the signed-in user. It reads as `initial` until it is loaded and while
 * nobody is signed in. Storage failures are ignored, so use `userRecord` for anything that guards money.
 */
export function userStoredAtom<Value>(key: string, initial: Value) {
  const createAtoms = (userId: string) => {
    const stored = storedAtom(userKey(key, userId), initial);
    // The box tells a loaded `undefined` from a value that is still loading.
    const boxed = atom((get) => {
      const value = get(stored);
      return value instanceof Promise ? value.then((value: Value) => ({ value })) : { value };
    });
    return { stored, loaded: unwrap(boxed) };
  };

  const atomsByUser = new Map<string, ReturnType<typeof createAtoms>>();
  const currentAtoms = atom((get) => {
    const userId = get(userIdAtom);
    if (!userId) return undefined;
    if (!atomsByUser.has(userId)) atomsByUser.set(userId, createAtoms(userId));
    return atomsByUser.get(userId);
  });
  const loadedAtom = atom((get) => {
    const atoms = get(currentAtoms);
    return atoms && get(atoms.loaded);
  });

  return {
    atom: atom(
      (get): Value => (get(loadedAtom) ?? { value: initial }).value,
      async (get, set, update: SetStateAction<Value>) => {
        const atoms = get(currentAtoms);
        if (atoms) await set(atoms.stored, update);
      },
    ),
    isLoadedAtom: atom((get) => get(loadedAtom) !== undefined),
  };
}

/**
 * One stored record for each user, for code that must know whether storage worked: every operation
 * rejects when the device fails. Callers pass the id of the user who started the work, because
 * somebody else may have signed in by the time it ends.
 */
export function userRecord<Value>(key: string) {
  const storage = withRetry(keyValueStore);
  const enqueue = createQueue();
  return {
    read: (userId: string) =>
      enqueue(async () => {
        const text = await storage.getItem(userKey(key, userId));
        return text ? (JSON.parse(text) as Value) : undefined;
      }),
    write: (userId: string, value: Value) =>
      enqueue(() => storage.setItem(userKey(key, userId), JSON.stringify(value))),
    remove: (userId: string) => enqueue(() => storage.removeItem(userKey(key, userId))),
  };
}

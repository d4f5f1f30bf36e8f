import { atom } from "jotai";
import { atomWithAsyncStorage } from "@/core/persistedAtom";
import { AsyncStorageKey } from "@/core/storageKeys";
import { store } from "@/core/store";

const initial = { dismissedRequestIds: [] as string[] };

/** The statement requests that the home banner no longer shows. They survive a sign-out. */
const stored = atomWithAsyncStorage(AsyncStorageKey.StatementPersist, initial);

export const dismissedRequestIdsAtom = stored.fieldAtom("dismissedRequestIds");
export const isStatementHydratedAtom = stored.isHydratedAtom;

// Writes wait for the first read, which only a subscriber starts; a screen that just writes has none.
store.sub(dismissedRequestIdsAtom, () => {});

export const dismissRequestAtom = atom(null, (_get, set, id: string) =>
  set(dismissedRequestIdsAtom, (ids) => (ids.includes(id) ? ids : [...ids, id])),
);

export const isRequestDismissedAtom = atom((get) => {
  const ids = get(dismissedRequestIdsAtom);
  return (id: string) => ids.includes(id);
});

export const resetStatementPersistAtom = atom(null, (_get, set) => set(stored.atom, initial));

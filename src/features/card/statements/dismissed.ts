import { atom } from "jotai";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userStoredAtom } from "@/core/userStorage";

const initial = { dismissedRequestIds: [] as string[] };

/** The statement requests that the home banner no longer shows. They survive a sign-out. */
const stored = userStoredAtom(AsyncStorageKey.StatementPersist, initial);

export const dismissedRequestIdsAtom = atom((get) => get(stored.atom).dismissedRequestIds);
export const isStatementHydratedAtom = stored.isLoadedAtom;

export const dismissRequestAtom = atom(null, (_get, set, id: string) =>
  set(stored.atom, ({ dismissedRequestIds: ids }) => ({
    dismissedRequestIds: ids.includes(id) ? ids : [...ids, id],
  })),
);

export const isRequestDismissedAtom = atom((get) => {
  const ids = get(dismissedRequestIdsAtom);
  return (id: string) => ids.includes(id);
});

export const resetStatementPersistAtom = atom(null, (_get, set) => set(stored.atom, initial));

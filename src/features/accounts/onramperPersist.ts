import { atom, type SetStateAction } from "jotai";
import { atomWithAsyncStorage } from "@/core/persistedAtom";
import { AsyncStorageKey } from "@/core/storageKeys";
import { store } from "@/core/store";

/** What the ramp's screens remember. It belongs to the device and stays at sign-out. */
export interface OnramperPersist {
  dismissedIntentIds: string[];
  /** How many intents the fiat history listed when it was last shown with any. */
  lastSeenIntentCount: number;
  hasVisitedFiatHistory: boolean;
}

const defaults: OnramperPersist = {
  dismissedIntentIds: [],
  lastSeenIntentCount: 0,
  hasVisitedFiatHistory: false,
};

// A record that an older version stored may lack fields.
const stored = atomWithAsyncStorage<Partial<OnramperPersist>>(
  AsyncStorageKey.OnramperPersist,
  defaults,
);

const applied = <Value>(update: SetStateAction<Value>, current: Value) =>
  typeof update === "function" ? (update as (current: Value) => Value)(current) : update;

export const onramperPersistSnapshotAtom = atom((get) => ({ ...defaults, ...get(stored.atom) }));
export const isOnramperHydratedAtom = stored.isHydratedAtom;

export const updateOnramperPersistAtom = atom(
  (get) => get(onramperPersistSnapshotAtom),
  async (_get, set, update: SetStateAction<OnramperPersist>) => {
    // A write waits for the load, which only a subscriber starts: a screen that just writes has none.
    const unsubscribe = store.sub(stored.atom, () => {});
    await set(stored.atom, (record) => applied(update, { ...defaults, ...record }));
    unsubscribe();
  },
);

const fieldAtom = <Field extends keyof OnramperPersist>(field: Field) =>
  atom(
    (get) => get(onramperPersistSnapshotAtom)[field],
    (_get, set, update: SetStateAction<OnramperPersist[Field]>) =>
      set(updateOnramperPersistAtom, (record) => ({
        ...record,
        [field]: applied(update, record[field]),
      })),
  );

export const dismissedIntentIdsAtom = fieldAtom("dismissedIntentIds");
export const lastSeenIntentCountAtom = fieldAtom("lastSeenIntentCount");
export const hasVisitedFiatHistoryAtom = fieldAtom("hasVisitedFiatHistory");

export const dismissIntentAtom = atom(null, (_get, set, id: string) =>
  set(dismissedIntentIdsAtom, (ids) => (ids.includes(id) ? ids : [...ids, id])),
);

export const isIntentDismissedAtom = atom((get) => {
  const ids = get(dismissedIntentIdsAtom);
  return (id: string) => ids.includes(id);
});

export const resetOnramperPersistAtom = atom(null, (_get, set) =>
  set(updateOnramperPersistAtom, { ...defaults, dismissedIntentIds: [] }),
);

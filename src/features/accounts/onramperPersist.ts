import { atom, type SetStateAction } from "jotai";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userStoredAtom } from "@/core/userStorage";

/** What the ramp's screens remember for each user. */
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
const stored = userStoredAtom<Partial<OnramperPersist>>(AsyncStorageKey.OnramperPersist, defaults);

const applied = <Value>(update: SetStateAction<Value>, current: Value) =>
  typeof update === "function" ? (update as (current: Value) => Value)(current) : update;

export const onramperPersistSnapshotAtom = atom((get) => ({ ...defaults, ...get(stored.atom) }));
export const isOnramperHydratedAtom = stored.isLoadedAtom;

export const updateOnramperPersistAtom = atom(
  (get) => get(onramperPersistSnapshotAtom),
  (_get, set, update: SetStateAction<OnramperPersist>) =>
    set(stored.atom, (record) => applied(update, { ...defaults, ...record })),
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

import { atomWithAsyncStorage } from "@/core/persistedAtom";
import { AsyncStorageKey } from "@/core/storageKeys";

/** These belong to the device and survive a sign-out. */
const preferences = atomWithAsyncStorage(AsyncStorageKey.CardPrefs, { hideCancelledCards: false });

export const hideCancelledCardsAtom = preferences.fieldAtom("hideCancelledCards");
export const isCardPersistHydratedAtom = preferences.isHydratedAtom;

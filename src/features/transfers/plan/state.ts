import { atom } from "jotai";
import { onUserGone } from "@/core/session/userState";
import { AsyncStorageKey } from "@/core/storageKeys";
import { store } from "@/core/store";
import { userStoredAtom } from "@/core/userStorage";
import type { PendingTransferInfo } from "./model";

/** The plan that the sheet shows in its progress phase and the device executes. */
export const activePlanIdAtom = atom<string | null>(null);
export const transferPlanSheetVisibleAtom = atom(false);
export const transferPlanSheetPhaseAtom = atom<"info" | "progress">("info");
/** The move that waits for the user to confirm it. */
export const pendingTransferInfoAtom = atom<PendingTransferInfo | null>(null);

const dismissed = userStoredAtom<string | null>(AsyncStorageKey.DismissedPlanId, null);

/** The plan that the user has dismissed; undefined until it is loaded from storage. */
export const dismissedPlanIdAtom = atom(
  (get) => (get(dismissed.isLoadedAtom) ? get(dismissed.atom) : undefined),
  (_get, set, planId: string | null) => set(dismissed.atom, planId),
);

/** The dismissed plan id is kept, so its banner stays hidden after the next sign-in. */
export function resetTransferPlanState() {
  store.set(activePlanIdAtom, null);
  store.set(transferPlanSheetVisibleAtom, false);
  store.set(transferPlanSheetPhaseAtom, "info");
  store.set(pendingTransferInfoAtom, null);
}
onUserGone(resetTransferPlanState);

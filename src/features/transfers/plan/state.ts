import { atom } from "jotai";
import { unwrap } from "jotai/utils";
import { storedAtom } from "@/core/persistedAtom";
import { onUserGone } from "@/core/session/userState";
import { AsyncStorageKey } from "@/core/storageKeys";
import { store } from "@/core/store";
import type { PendingTransferInfo } from "./model";

/** The plan that the sheet shows in its progress phase, and that the device drives. */
export const activePlanIdAtom = atom<string | null>(null);
export const transferPlanSheetVisibleAtom = atom(false);
export const transferPlanSheetPhaseAtom = atom<"info" | "progress">("info");
/** The move that waits for the user to confirm it. */
export const pendingTransferInfoAtom = atom<PendingTransferInfo | null>(null);

/** The plan whose banner the user has closed; undefined until the device has been asked. */
export const dismissedPlanIdAtom = unwrap(
  storedAtom<string | null>(AsyncStorageKey.DismissedPlanId, null),
);

/** A banner that was closed stays closed for whoever signs in again. */
export function resetTransferPlanState() {
  store.set(activePlanIdAtom, null);
  store.set(transferPlanSheetVisibleAtom, false);
  store.set(transferPlanSheetPhaseAtom, "info");
  store.set(pendingTransferInfoAtom, null);
}
onUserGone(resetTransferPlanState);

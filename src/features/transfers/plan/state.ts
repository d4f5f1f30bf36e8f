import { atom } from "jotai";
import { onUserGone } from "@/core/session/userState";
import { store } from "@/core/store";
import type { PendingTransferInfo } from "./model";

/** The plan that the sheet shows in its progress phase and the device executes. */
export const activePlanIdAtom = atom<string | null>(null);
export const transferPlanSheetVisibleAtom = atom(false);
export const transferPlanSheetPhaseAtom = atom<"info" | "progress">("info");
/** The move that waits for the user to confirm it. */
export const pendingTransferInfoAtom = atom<PendingTransferInfo | null>(null);

/** The dismissed plan id is kept, so its banner stays hidden after the next sign-in. */
export function resetTransferPlanState() {
  store.set(activePlanIdAtom, null);
  store.set(transferPlanSheetVisibleAtom, false);
  store.set(transferPlanSheetPhaseAtom, "info");
  store.set(pendingTransferInfoAtom, null);
}
onUserGone(resetTransferPlanState);

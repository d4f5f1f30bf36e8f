import { atom } from "jotai";
import { analyticsService } from "@/core/analytics/analyticsService";
import { sleep } from "@/core/async";
import { tempStateAtom } from "@/core/preferences";
import { userIdAtom } from "@/core/session/session";
import { signedInUserId } from "@/core/session/tokenManager";

export interface Acknowledgements {
  accepted_disclaimer: boolean;
  confirmed_wallet_backup: boolean;
}

/** The backend has no call for this. The team closes accounts from this event, so it must not be lost. */
export async function requestClosure(acknowledgements: Acknowledgements) {
  await analyticsService.logDurableAction("close_account_requested", {
    user_id: signedInUserId(),
    ...acknowledgements,
    timestamp: new Date().toISOString(),
  });
  await sleep(1500);
}

/** Whether the signed-in user has asked on this device to close their account. */
export const isClosingAccountAtom = atom(
  (get) => {
    const { isCloseAccount = false, closingUserId } = get(tempStateAtom);
    return isCloseAccount && (!closingUserId || closingUserId === get(userIdAtom));
  },
  (get, set, isCloseAccount: boolean) => {
    const closingUserId = (isCloseAccount && get(userIdAtom)) || undefined;
    return set(tempStateAtom, (state) => ({ ...state, isCloseAccount, closingUserId }));
  },
);

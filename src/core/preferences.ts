import { atom } from "jotai";
import { unwrap } from "jotai/utils";
import { initLanguage } from "@/i18n/i18n";
import { atomWithAsyncStorage, storedAtom } from "./persistedAtom";
import { AsyncStorageKey } from "./storageKeys";

export interface UserPreference {
  /** One of "en", "zh-Hans", "zh-Hant". */
  language: string;
}

export const userPreferenceAtom = storedAtom<UserPreference>(AsyncStorageKey.UserPreference, {
  language: initLanguage(),
});

export const userLanguageAtom = atom(
  async (get) => (await get(userPreferenceAtom)).language,
  (_get, set, language: string) =>
    set(userPreferenceAtom, (preference) => ({ ...preference, language })),
);

/** The code from an invitation link. Undefined if there is none or it is still loading. */
export const referralCodeAtom = unwrap(
  storedAtom<string | undefined>(AsyncStorageKey.ReferralCode, undefined),
  (previous) => previous,
);

/** Records stored by older app versions lack newer fields, which count as false. */
export interface TempState {
  /** True once the user has asked to close the account. */
  isCloseAccount?: boolean;
  /** Who asked. Without it, the closure is shown to every user of the device. */
  closingUserId?: string | undefined;
  isDeveloperMode?: boolean;
  devFeatures?: { luckyDrawQuickExpire?: boolean; showAppleWallet?: boolean };
}

const temp = atomWithAsyncStorage<TempState>(AsyncStorageKey.Temp, {
  isCloseAccount: false,
  isDeveloperMode: false,
  devFeatures: { luckyDrawQuickExpire: false, showAppleWallet: false },
});

export const tempStateAtom = temp.atom;
export const isDeveloperModeAtom = temp.fieldAtom("isDeveloperMode");
export const devFeaturesAtom = temp.fieldAtom("devFeatures");
export const isCloseAccountAtom = temp.fieldAtom("isCloseAccount");

export const isRegistrationFlowAtom = atom(false);

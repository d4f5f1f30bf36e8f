import { atom } from "jotai";
import type { UserCredential } from "./credentialStore";

export type AuthState = "initializing" | "authenticated" | "unauthenticated";

export const authStateAtom = atom<AuthState>("initializing");
/** Undefined until the stored credentials have been read; null when nobody is signed in. */
export const userCredentialAtom = atom<UserCredential | null | undefined>(undefined);

export const isAuthenticatedAtom = atom((get) => get(authStateAtom) === "authenticated");
export const isAuthInitializedAtom = atom((get) => get(authStateAtom) !== "initializing");
export const userIdAtom = atom((get) => get(userCredentialAtom)?.userId ?? null);
export const isNewUserAtom = atom((get) => get(userCredentialAtom)?.isNewUser ?? false);

/**
 * Written only by `AuthSyncProvider`. Both atoms change in one step, so that no reader sees one
 * user's state with another's credentials. An expired access token still counts as "authenticated",
 * because the next call refreshes it.
 */
export const sessionAtom = atom(null, (_get, set, credential: UserCredential | null) => {
  const signedIn = credential?.accessToken && credential.userId;
  set(userCredentialAtom, credential);
  set(authStateAtom, signedIn ? "authenticated" : "unauthenticated");
});

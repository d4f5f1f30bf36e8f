import { useEffect, useSyncExternalStore, type ReactNode } from "react";
import { keyService, type KeyServiceCallbacks } from "./keyService";

/** Keeps the key service at work. Callbacks that change with each render would start it anew each time. */
export function KeyServiceProvider({
  onSessionExpired,
  onError,
  children,
}: KeyServiceCallbacks & { children: ReactNode }) {
  useEffect(() => keyService.start({ onSessionExpired, onError }), [onSessionExpired, onError]);
  return children;
}

/** Who is signed in at the key service, and the wallets that it keeps for them. */
export const useKeyState = () =>
  useSyncExternalStore(keyService.subscribe, keyService.getState, keyService.getState);

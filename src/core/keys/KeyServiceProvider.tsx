import { useEffect, useSyncExternalStore, type ReactNode } from "react";
import { keyService, type KeyServiceCallbacks } from "./keyService";

/** Runs the key service. Pass stable callbacks, because a change restarts it. */
export function KeyServiceProvider({
  onSessionExpired,
  onError,
  children,
}: KeyServiceCallbacks & { children: ReactNode }) {
  useEffect(() => keyService.start({ onSessionExpired, onError }), [onSessionExpired, onError]);
  return children;
}

/** The key service's state: its session, user and wallets. */
export const useKeyState = () =>
  useSyncExternalStore(keyService.subscribe, keyService.getState, keyService.getState);

import { addNetworkStateListener } from "expo-network";

/** Calls the listener when connectivity changes. Returns a function that unsubscribes. */
export function onNetworkChange(listener: (isConnected: boolean) => void): () => void {
  const subscription = addNetworkStateListener(({ isConnected = true }) => listener(isConnected));
  return () => subscription.remove();
}

import { addNetworkStateListener } from "expo-network";

/** Tells when the device has lost its network and when it has one again, until the function it gives is called. */
export function onNetworkChange(listener: (isConnected: boolean) => void): () => void {
  const subscription = addNetworkStateListener(({ isConnected = true }) => listener(isConnected));
  return () => subscription.remove();
}

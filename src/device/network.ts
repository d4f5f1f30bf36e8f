import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from "expo-network";

/**
 * Calls the listener with the present connectivity, and whenever it changes. Returns a function that
 * unsubscribes.
 */
export function onNetworkChange(listener: (isConnected: boolean) => void): () => void {
  let hasHeard = false;
  const report = ({ isConnected = true }: NetworkState) => {
    hasHeard = true;
    listener(isConnected);
  };
  const subscription = addNetworkStateListener(report);
  // A change that comes in first is newer than this answer.
  getNetworkStateAsync().then(
    (state) => hasHeard || report(state),
    () => {},
  );
  return () => subscription.remove();
}

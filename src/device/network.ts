import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from "expo-network";
import { AppState } from "react-native";

/**
 * Calls the listener with the present connectivity, and whenever it changes. Returns a function that
 * unsubscribes.
 */
export function onNetworkChange(listener: (isConnected: boolean) => void): () => void {
  let hasHeard = false;
  const report = ({ isConnected = true }: NetworkState) => {
    // Since Android 15, an app in the background has no network. It would seem lost and found at each return.
    if (!isConnected && AppState.currentState === "background") return;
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

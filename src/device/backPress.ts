import { BackHandler } from "react-native";

/**
 * Handles Android's back button or gesture until the returned function is called. Only the newest
 * listener runs.
 */
export function onBackPress(listener: () => void): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", () => {
    listener();
    return true;
  });
  return () => subscription.remove();
}

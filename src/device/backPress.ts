import { BackHandler } from "react-native";

/** Takes over the system's own way back (Android's gesture or button) until the returned function is called; the newest listener answers alone. */
export function onBackPress(listener: () => void): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", () => {
    listener();
    return true;
  });
  return () => subscription.remove();
}

import { AppState, Platform } from "react-native";

/** Tells when something comes in front of the app, such as a call or the recent apps, and when it has gone. */
export function onAppCovered(listener: (isCovered: boolean) => void): () => void {
  const subscriptions = [
    AppState.addEventListener("change", (state) => listener(state !== "active")),
  ];
  // When Android reports the background, it draws nothing any more, and the recent apps would still show what
  // the listener hides. It reports earlier that the app has lost the focus.
  if (Platform.OS === "android") {
    subscriptions.push(
      AppState.addEventListener("blur", () => listener(true)),
      AppState.addEventListener("focus", () => listener(false)),
    );
  }
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}

import { AppState, Platform } from "react-native";

/** Calls the listener as soon as anything is in front of the app, such as a call or the recent apps. */
export function onAppCovered(listener: () => void): () => void {
  const subscriptions = [
    AppState.addEventListener("change", (state) => {
      if (state !== "active") listener();
    }),
  ];
  // When Android reports the background, it draws nothing any more, and the recent apps would still show what
  // the listener hides. It reports earlier that the app has lost the focus.
  if (Platform.OS === "android") subscriptions.push(AppState.addEventListener("blur", listener));
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}

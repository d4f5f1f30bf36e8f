import { AppState } from "react-native";

/** Takes the step at once, or when the user is back in the app. */
export function whenInApp(step: () => void) {
  if (AppState.currentState !== "background") return step();
  const subscription = AppState.addEventListener("change", (state) => {
    if (state === "background") return;
    subscription.remove();
    step();
  });
}

import { type ScrollView } from "react-native";

/** Calls the listener when the content has come to rest; returns how to stop that. */
export function onScrollEnd(view: ScrollView, listener: () => void): () => void {
  const element = view as unknown as HTMLElement;
  // React Native's scroll view tells the last position once more 100 ms after it; the listener comes later still.
  const wait = () => setTimeout(listener, 100);
  element.addEventListener("scrollend", wait);
  return () => element.removeEventListener("scrollend", wait);
}

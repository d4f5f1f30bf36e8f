import { router, type Href } from "expo-router";
import { useWhenInFront } from "./useWhenInFront";

/** Replaces this screen, which has only waited for a request, once it is in front. */
export function useReplaceScreen() {
  const whenInFront = useWhenInFront();
  return (href: Href) => void whenInFront(() => router.replace(href));
}

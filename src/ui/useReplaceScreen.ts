import { router, type Href } from "expo-router";
import { useWhenInFront } from "./useWhenInFront";

/** Replaces this screen, which has only waited for a request, once it is in front. */
export function useReplaceScreen() {
  const whenInFront = useWhenInFront();
  return (href: Href) => whenInFront(() => router.replace(href));
}

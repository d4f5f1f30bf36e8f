import { router } from "expo-router";

/** Goes back one screen, or home when there is no history, as after opening a link or reloading. */
export function goBack() {
  if (router.canGoBack()) router.back();
  else router.replace("/home");
}

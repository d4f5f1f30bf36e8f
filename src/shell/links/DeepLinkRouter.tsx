import { useFocusEffect, useNavigation, useRoute, useRouter, type Href } from "expo-router";
import { useCallback } from "react";
import { logger } from "@/core/logger";
import { closeUserSheets } from "@/ui/modal/modalStack";
import { linkTarget } from "./linkTarget";

const log = logger.child({ screen: "DeepLinkRouter" });

/** Replaces itself with the screen that a deep link leads to. */
export function DeepLinkRouter() {
  // The router has decoded these already, and `useLocalSearchParams` would decode them twice.
  const { params } = useRoute();
  const navigation = useNavigation();
  const router = useRouter();
  useFocusEffect(
    useCallback(() => {
      const { path = [], ...query } = (params ?? {}) as { path?: string[] };
      const target = linkTarget(path, query);
      if (!target) log.warn("Unknown deep link path", { path: path.join("/") });
      let href: Href = "/home";
      if (target) href = target;
      // A confirmation that stayed open over the new screen would still pay the old recipient.
      closeUserSheets();
      if (navigation.getState()?.index) {
        router.dismissAll();
        router.navigate(href);
      } else {
        router.replace(href);
      }
    }, [navigation, params, router]),
  );
  return null;
}

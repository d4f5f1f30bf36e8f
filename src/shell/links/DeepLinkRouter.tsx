import { useFocusEffect, useNavigation, useRoute, useRouter, type Href } from "expo-router";
import { useCallback } from "react";
import { logger } from "@/core/logger";
import { linkTarget } from "./linkTarget";

const log = logger.child({ screen: "DeepLinkRouter" });

/** Gives way to the screen that a link leads to. */
export function DeepLinkRouter() {
  // Decoded once by the router; `useLocalSearchParams` would do it again.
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

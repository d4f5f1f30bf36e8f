import { useFocusEffect, useRouter } from "expo-router";
import { atom, useAtom } from "jotai";
import { useCallback } from "react";
import { onUserGone } from "@/core/session/userState";
import { store } from "@/core/store";
import { linkPath } from "./redirectSystemPath";

/** Path and query of the link that launched the app, until it has been opened. */
export const launchLinkAtom = atom<string | undefined>(undefined);

onUserGone(() => store.set(launchLinkAtom, undefined));

/** The delay lets the home tab appear before the link's screen is pushed over it. */
const delay = 200;

/**
 * Opens the launch link once the signed-in app has focus. While a screen such as the forced update
 * covers it, the link waits.
 */
export function useLaunchLink() {
  const [link, setLink] = useAtom(launchLinkAtom);
  const router = useRouter();
  useFocusEffect(
    useCallback(() => {
      if (!link) return undefined;
      const timer = setTimeout(() => {
        setLink(undefined);
        const path = linkPath(new URL(`https://link/${link}`));
        if (path) router.push(`/dl/${path.slice(1)}`);
      }, delay);
      return () => clearTimeout(timer);
    }, [link, router, setLink]),
  );
}

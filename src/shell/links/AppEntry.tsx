import { Redirect, useRoute } from "expo-router";
import { useSetAtom } from "jotai";
import { useEffect } from "react";
import { launchLinkAtom } from "./launchLink";

/** The app's entry route. A launch link arrives here in the route parameters. */
export function AppEntry() {
  // `useLocalSearchParams` would decode what the router has decoded already: "a%2Bb" would end as "a b".
  const { coldstart, dlpath } = (useRoute().params ?? {}) as Record<string, string | undefined>;
  const openLink = useSetAtom(launchLinkAtom);
  useEffect(() => {
    if (coldstart && dlpath) openLink(dlpath);
  }, [coldstart, dlpath, openLink]);
  return <Redirect href="/home" />;
}

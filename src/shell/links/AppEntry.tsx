import { Redirect } from "expo-router";
import { useSetAtom } from "jotai";
import { useEffect } from "react";
import { useRouteParams } from "@/ui/useRouteParams";
import { launchLinkAtom } from "./launchLink";

/** The app's entry route. A launch link arrives here in the route parameters. */
export function AppEntry() {
  const { coldstart, dlpath } = useRouteParams();
  const openLink = useSetAtom(launchLinkAtom);
  useEffect(() => {
    if (coldstart && dlpath) openLink(dlpath);
  }, [coldstart, dlpath, openLink]);
  return <Redirect href="/home" />;
}

import { useRouter, type Href, type UnknownInputParams } from "expo-router";
import { goBack } from "./goBack";
import { useRouteParams } from "./useRouteParams";

/** Screens that the `from` parameter or a task's target names by their last path segment. */
const screens = [
  "/settings/account-security",
  "/settings/biometrics",
  "/settings/discoverable",
  "/settings/email-edit",
  "/settings/email-verify-otp",
  "/settings/notification",
  "/settings/personal-details",
  "/home/notifications",
  "/earn/friend-vault-mission",
  "/earn/invite-friends",
  "/earn/vault-mission",
];

/** Finds a screen's path by its name, which may carry the legacy prefix "/(home)/". */
export const screenPath = (name: string) =>
  screens.find((path) => path.endsWith(`/${name.replace("/(home)/", "")}`));

/** Records in the route's parameters where a screen was opened from, and navigates back there. */
export function useNavigationHistory() {
  const router = useRouter();
  const { from, fromParams, ...own } = useRouteParams();

  const navigateTo = (path: string, params: UnknownInputParams = {}, origin?: string) => {
    const nextParams: UnknownInputParams = { ...params, from: origin ?? from ?? "home" };
    if (fromParams !== undefined) nextParams["fromParams"] = fromParams;
    else if (origin !== undefined && Object.keys(own).length > 0)
      nextParams["fromParams"] = JSON.stringify(own);
    router.push(href(path, nextParams));
  };

  const navigateBack = () => {
    const pathname = from === undefined ? undefined : screenPath(from);
    if (pathname) router.replace(href(pathname, readParams(fromParams)));
    else goBack();
  };

  return { navigateTo, navigateBack, from, fromParams };
}

/** Typed routes tie each path to its own parameters, but these paths are only known at run time. */
const href = (pathname: string, params: UnknownInputParams) => ({ pathname, params }) as Href;

function readParams(text: string | undefined): UnknownInputParams {
  if (text === undefined) return {};
  try {
    const params: unknown = JSON.parse(text);
    return typeof params === "object" ? { ...params } : {};
  } catch (error) {
    console.warn("Failed to parse fromParams:", error);
    return {};
  }
}

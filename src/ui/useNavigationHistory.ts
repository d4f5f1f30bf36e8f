import { useLocalSearchParams, useRouter, type Href, type UnknownInputParams } from "expo-router";
import { goBack } from "./goBack";

/** Screens that a way back, or a task's target, calls by their last name alone. */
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

/** Finds a screen by its name, also when that is written as a path of the group "(home)", which is no more. */
export const screenPath = (name: string) =>
  screens.find((path) => path.endsWith(`/${name.replace("/(home)/", "")}`));

/** Keeps in the route's parameters where a screen was opened from, and returns there. */
export function useNavigationHistory() {
  const router = useRouter();
  const { from, fromParams, ...own } = useLocalSearchParams<Record<string, string>>();

  const navigateTo = (path: string, params: UnknownInputParams = {}, origin?: string) => {
    const way: UnknownInputParams = { ...params, from: origin ?? from ?? "home" };
    if (fromParams !== undefined) way["fromParams"] = fromParams;
    else if (origin !== undefined && Object.keys(own).length > 0)
      way["fromParams"] = JSON.stringify(own);
    router.push(href(path, way));
  };

  const navigateBack = () => {
    const pathname = from === undefined ? undefined : screenPath(from);
    if (pathname) router.replace(href(pathname, readParams(fromParams)));
    else goBack();
  };

  return { navigateTo, navigateBack, from, fromParams };
}

/** The router's types know each path only with its own parameters; here any path takes any. */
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

import { Linking } from "react-native";
import {
  openAuthSessionAsync,
  openBrowserAsync,
  WebBrowserPresentationStyle,
} from "expo-web-browser";

/** A page inside the app. Resolves once it is open or, on some phones, closed again. */
export const openInAppBrowser = (url: string): Promise<{ type: string }> =>
  openBrowserAsync(url, {
    presentationStyle: WebBrowserPresentationStyle.AUTOMATIC,
    showTitle: true,
    enableBarCollapsing: false,
  });

/** Whether the phone has an app that serves such a link. */
export const canOpenUrl = (url: string): Promise<boolean> => Linking.canOpenURL(url);

/** Hands a link to whichever app serves it: a browser, the mailer, a messenger. */
export async function openUrl(url: string): Promise<void> {
  await Linking.openURL(url);
}

/** The address at which a sign-in page elsewhere hands back to the app. */
export const authRedirectUrl = (scheme: string): string => `${scheme}:///`;

/** Opens a sign-in page; "success" with the address that it came back to, else how it ended. */
export const openAuthSession = (
  url: string,
  redirectUrl: string,
): Promise<{ type: string; url?: string }> => openAuthSessionAsync(url, redirectUrl);

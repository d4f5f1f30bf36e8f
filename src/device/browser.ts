import { Linking } from "react-native";
import {
  openAuthSessionAsync,
  openBrowserAsync,
  WebBrowserPresentationStyle,
} from "expo-web-browser";

/** Opens the in-app browser. Resolves when it has opened or, on some phones, when it has closed. */
export const openInAppBrowser = (url: string): Promise<{ type: string }> =>
  openBrowserAsync(url, {
    presentationStyle: WebBrowserPresentationStyle.AUTOMATIC,
    showTitle: true,
    enableBarCollapsing: false,
  });

/** Whether an installed app can open the link. */
export const canOpenUrl = (url: string): Promise<boolean> => Linking.canOpenURL(url);

/** Opens the link in the app that handles it, such as the browser or a messenger. */
export async function openUrl(url: string): Promise<void> {
  await Linking.openURL(url);
}

/** The URL to which an external sign-in page redirects. */
export const authRedirectUrl = (scheme: string): string => `${scheme}:///`;

/**
 * Opens a sign-in page. Resolves with "success" and the redirect URL, or with why it was closed.
 */
export const openAuthSession = (
  url: string,
  redirectUrl: string,
): Promise<{ type: string; url?: string }> => openAuthSessionAsync(url, redirectUrl);

const loadablePrefixes = ["https://", "http://", "about:blank", "about:srcdoc"];

export const isWebViewLoadableUrl = (url: string) =>
  loadablePrefixes.some((prefix) => url.startsWith(prefix));

/** The web page that an Android intent link names for phones without its app. */
export function getAndroidIntentBrowserFallbackUrl(url: string): string | undefined {
  if (!url.startsWith("intent://")) return undefined;
  const fallback = /;S\.browser_fallback_url=([^;]+)/i.exec(url)?.[1];
  try {
    return fallback && decodeURIComponent(fallback);
  } catch {
    return fallback;
  }
}

export const getExternalUrlForWebViewRequest = (url: string) =>
  getAndroidIntentBrowserFallbackUrl(url) ?? url;

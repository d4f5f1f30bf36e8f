import { getExternalUrlForWebViewRequest, isWebViewLoadableUrl } from "./webViewLinks";

test.each([
  ["intent://pay#Intent;S.browser_fallback_url=https%3A%2F%2Fbank%2Fa;end", "https://bank/a"],
  ["intent://pay#Intent;s.BROWSER_FALLBACK_URL=%E0", "%E0"],
  ["intent://pay#Intent;end", "intent://pay#Intent;end"],
  ["HTTPS://bank;S.browser_fallback_url=x", "HTTPS://bank;S.browser_fallback_url=x"],
])("%s leaves the web view as %s", (url, external) => {
  expect(isWebViewLoadableUrl(url)).toBe(false);
  expect(getExternalUrlForWebViewRequest(url)).toBe(external);
});

export const openInAppBrowser = async (_url: string) => ({ type: "opened" });
export const canOpenUrl = async (_url: string) => true;
export const openUrl = async (_url: string) => {};
export const authRedirectUrl = (scheme: string) => `${scheme}:///`;
export const openAuthSession = async (_url: string, _redirectUrl: string) => ({ type: "cancel" });
export const openBrowserUntilClosed = async (_url: string) => {};

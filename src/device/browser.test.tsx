import { dismissBrowser, openBrowserAsync } from "expo-web-browser";
import { AppState, Linking, Platform, type AppStateStatus } from "react-native";
import type * as Browser from "./browser";

jest.mock("expo-web-browser", () => ({
  ...jest.requireActual<object>("expo-web-browser"),
  openBrowserAsync: jest.fn(),
  dismissBrowser: jest.fn(async () => {}),
}));
const { openBrowserUntilClosed } = jest.requireActual<typeof Browser>("./browser.ts");

function open(os: "android" | "ios", answer: Promise<{ type: string }>) {
  const subscription = { remove() {} } as never;
  const onState = jest.spyOn(AppState, "addEventListener").mockReturnValue(subscription);
  const onLink = jest.spyOn(Linking, "addEventListener").mockReturnValue(subscription);
  jest.replaceProperty(Platform, "OS", os);
  jest.mocked(openBrowserAsync).mockReturnValue(answer as never);
  const closed = openBrowserUntilClosed("https://provider.example").then(() => true);
  return {
    isClosed: () => Promise.race([closed, new Promise((done) => setTimeout(done, 0, false))]),
    enter: (state: AppStateStatus) => onState.mock.lastCall![1](state),
    receiveLink: () => onLink.mock.lastCall![1]({ url: "https://zorvi.example/offramp/payment" }),
  };
}

test("on Android the browser counts as closed only when the user has left and come back", async () => {
  const browser = open("android", Promise.resolve({ type: "opened" }));
  browser.enter("active");
  browser.enter("background");
  expect(await browser.isClosed()).toBe(false);
  browser.enter("active");
  expect(await browser.isClosed()).toBe(true);
});

test("on iOS a visit to the bank's app leaves the browser open, and a link closes it", async () => {
  const browser = open("ios", new Promise(() => {}));
  browser.enter("background");
  browser.enter("active");
  expect(await browser.isClosed()).toBe(false);
  expect(dismissBrowser).not.toHaveBeenCalled();
  browser.receiveLink();
  expect(dismissBrowser).toHaveBeenCalled();
});

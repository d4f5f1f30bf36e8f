import { canOpenUrl, openAuthSession, openUrl } from "@/device/browser";
import { useSandbox } from "../testing/sandbox";
import { authorizeTwitterForTask, completeTwitterTask } from "./xAuthorisation";

jest.mock("@/device/browser", () => ({
  authRedirectUrl: (scheme: string) => `${scheme}:///`,
  openAuthSession: jest.fn(),
  canOpenUrl: jest.fn(),
  openUrl: jest.fn(),
}));

useSandbox();
beforeEach(() => jest.resetAllMocks());

/** Simulates a user who presses a button on X's consent page. */
const press = (decision: "allow" | "refuse") => async (url: string) => {
  expect(await (await fetch(url)).text()).toContain("Zorvi wants to access your account");
  const body = new URLSearchParams({ decision });
  const reply = await fetch(url, { method: "POST", redirect: "manual", body });
  await reply.body?.cancel();
  return { type: "success", url: reply.headers.get("location")! };
};
const session = jest.mocked(openAuthSession);

test.each([
  ["consent", press("allow"), { success: true }],
  ["a refusal", press("refuse"), { success: false, error: "Twitter authorization failed" }],
  [
    "a closed page",
    async () => ({ type: "cancel" }),
    { success: false, error: "User cancelled Twitter authorization" },
  ],
  [
    "an answer that X has not given to this request",
    async (_: string, redirect: string) => ({ type: "success", url: `${redirect}?code=1&state=2` }),
    { success: false, error: "Twitter authorization failed" },
  ],
  [
    "no browser",
    () => Promise.reject(new Error("No browser")),
    { success: false, error: "No browser" },
  ],
])("%s", async (_, user, outcome) => {
  session.mockImplementation(user);
  expect(await authorizeTwitterForTask()).toEqual(outcome);
});

test("two concurrent tasks share one consent page, and a later task gets its own", async () => {
  session.mockImplementation(press("allow"));
  const both = [
    completeTwitterTask("a", "follow", "zorvi"),
    completeTwitterTask("b", "tweet", "Hi"),
  ];
  expect(await Promise.all(both)).toEqual([true, true]);
  expect(session).toHaveBeenCalledTimes(1);
  await completeTwitterTask("c", "retweet", "1");
  expect(session).toHaveBeenCalledTimes(2);
});

test.each([
  ["follow", "zorvi", "twitter://user?screen_name=zorvi", "/zorvi"],
  ["tweet", "Hi & bye", "twitter://post?text=Hi%20%26%20bye", "/intent/tweet?text=Hi%20%26%20bye"],
  ["retweet", "17", "twitter://status?id=17", "/intent/retweet?tweet_id=17"],
] as const)("%s opens the app of X, else its site", async (action, target, app, page) => {
  session.mockImplementation(press("allow"));
  jest.mocked(canOpenUrl).mockResolvedValueOnce(true).mockResolvedValueOnce(false);
  expect(await completeTwitterTask("task", action, target)).toBe(true);
  expect(await completeTwitterTask("task", action, target)).toBe(true);
  expect(jest.mocked(openUrl).mock.calls).toEqual([[app], [`http://localhost:4400/x${page}`]]);
});

test("nothing opens without consent", async () => {
  session.mockImplementation(press("refuse"));
  expect(await completeTwitterTask("task", "follow", "zorvi")).toBe(false);
  expect(openUrl).not.toHaveBeenCalled();
});

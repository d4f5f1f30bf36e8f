/*
 * Runs task actions through the real taskActionHandler while navigation, sharing, the system
 * dialog and the X flow are automatic mocks. The run helper wraps a type and payload in a fixed
 * task, and the tests compare the boolean result with what reached the mocks. A mock answers
 * undefined until a test gives it a value, so a device ability counts as missing by default.
 */
import { openRoute } from "@/device/navigation";
import { canShare, shareText } from "@/device/share";
import { systemAlert } from "@/device/systemAlert";
import type { TaskAction } from "./campaigns";
import { taskActionHandler } from "./taskActions";
import { completeTwitterTask } from "./xAuthorisation";

jest.mock("@/device/navigation");
jest.mock("@/device/share");
jest.mock("@/device/systemAlert");
jest.mock("./xAuthorisation");

beforeEach(() => {
  // Resetting drops configured answers as well as recorded calls. The sharing cases depend on it:
  // each starts with canShare answering undefined again, although the case before made it true.
  jest.resetAllMocks();
  for (const method of ["log", "warn", "error"] as const)
    jest.spyOn(console, method).mockReturnValue();
});

const run = (type: string, payload?: TaskAction["payload"]) =>
  taskActionHandler.executeAction({
    id: "task",
    title: "Title",
    description: "Text",
    action: { type, payload } as TaskAction,
  });

test.each([
  ["NAVIGATE", { url: "/rewards/vault", params: { tab: "a", source: "x" } }, "/earn/vault-mission"],
  ["NAVIGATE", { url: "/settings/passkey" }, "/settings/account-security"],
  ["NAVIGATE", { url: "/earn" }, "/earn"],
])(
  "%s %j opens %s for the task",
  async (type, payload: { url: string; params?: object }, route) => {
    expect(await run(type, payload as TaskAction["payload"])).toBe(true);
    const params = { ...payload.params, source: "task", taskId: "task" };
    // The first row passes source "x" and expects "task", because the handler's own parameters
    // overwrite the payload's.
    expect(jest.mocked(openRoute).mock.calls).toEqual([[route, params]]);
  },
);

test("a route that can't take the parameters opens without them", async () => {
  // Only the first call throws, so the second attempt, made in the handler's catch block, goes
  // through.
  jest.mocked(openRoute).mockImplementationOnce(() => {
    throw new Error("No such route");
  });
  expect(await run("NAVIGATE", { url: "/earn" })).toBe(true);
  expect(openRoute).toHaveBeenLastCalledWith("/earn");
});

test.each([
  ["NAVIGATE", {}, false],
  ["EXTERNAL", {}, false],
  ["DANCE", {}, false],
  ["FUNCTION", { functionName: "dance" }, true],
])("%s %j gives %s and opens nothing", async (type, payload, result) => {
  // An unknown function name still counts as run, while an unknown action type or a missing url
  // gives false.
  expect(await run(type, payload)).toBe(result);
  expect(openRoute).not.toHaveBeenCalled();
});

test("a dialog is not awaited", async () => {
  expect(await run("MODAL")).toBe(true);
  expect(systemAlert).toHaveBeenCalledWith("Title", "Text", [
    expect.objectContaining({ text: "Cancel", style: "cancel" }),
    expect.objectContaining({ text: "OK" }),
  ]);
});

test.each([
  [{ shareUrl: "https://a.example", shareText: "Look" }, "https://a.example", "Look"],
  [{ shareUrl: "https://a.example" }, "https://a.example", "Title"],
  [{ shareText: "Look" }, "Look", "Look"],
])("%j is shared", async (payload, message, title) => {
  // Sharing is unavailable in this first run, so shareText is not called and its two queued
  // answers, false and then true, serve the next two runs.
  expect(await run("SHARE", payload)).toBe(false);
  jest.mocked(canShare).mockResolvedValue(true);
  jest.mocked(shareText).mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  expect(await run("SHARE", payload)).toBe(false);
  expect(await run("SHARE", payload)).toBe(true);
  expect(shareText).toHaveBeenLastCalledWith(message, title);
});

test.each([
  ["followTwitter", {}, ["follow", "zorvi"]],
  ["followTwitter", { params: { target: "ann" } }, ["follow", "ann"]],
  ["followTwitter", { data: { target: "bo" }, params: { target: "ann" } }, ["follow", "bo"]],
  ["tweetWithHashtag", {}, ["tweet", "Check out @zorvi!"]],
  ["retweetPost", { params: { target: "17" } }, ["retweet", "17"]],
])("%s %j", async (functionName, payload, [action, target]) => {
  // The rows show the order in which a target is chosen: data, then params, then the default of
  // the function.
  jest.mocked(completeTwitterTask).mockResolvedValue(true);
  expect(await run("FUNCTION", { functionName, ...payload })).toBe(true);
  expect(completeTwitterTask).toHaveBeenCalledWith("task", action, target);
});

test("there is nothing to repost without a post", async () => {
  expect(await run("FUNCTION", { functionName: "retweetPost" })).toBe(false);
  expect(completeTwitterTask).not.toHaveBeenCalled();
});
